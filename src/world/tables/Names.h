#pragma once
// The classes of the game by name, for headers that only refer to them.

namespace lumistra {

// Rows of the tables
class BillingData;
class ContestData;
class EventData;
class GoodsCombiData;
class GoodsData;
class GrowTypeData;
class GuestData;
class ItemData;
class LayoutData;
class MapchipData;
class MapchipTownData;
class MaterialData;
class OpeningHoursData;
class PolicyData;
class RankUpPrizeData;
class RouletteData;
class ShelfData;
class StoreFormData;
class TownMapData;
class TownTenantData;
class TownTenantDataCategory;
class TrophyData;

// The world
class Group;
class Human;
class Item;
class Map;
class Mapchip;
class MapchipTown;
class MapTown;
class MiniNode;
class Shelf;
class Store;
struct AutoDoor;
struct CookEntry;
struct EffHeart;

// The owners of the game's state
class AppData;
class UserData;

// Screens
class GameForm;
class MyFormBase;
class SubForm;
class TownForm;

// The framework's
class Graphics;
class Image;
class InputStream;
class OutputStream;
class Seb;

} // namespace lumistra
