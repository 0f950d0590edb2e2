#pragma once

namespace lumistra {

class Graphics;
struct StoreFormColumns;

// What stands in a shop of this kind, and somebody who works there, in a box 127 wide and 70 high at (100, 64).
void DrawShopFormPreview(Graphics& g, const StoreFormColumns& form, int frame);

} // namespace lumistra
