#pragma once
// Takes pictures of the screen in several sizes, one after the other, and saves them as PNG files. It runs on a worker, lets the
// screen settle before each picture, and does all work on the engine on the UI thread.

#include "core/Ref.h"

#include <atomic>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class Image;
class SurfaceBase;

class ScreenCapture {
public:
    // Made on the UI thread, right after the screen has changed. The view is what pictures without a size of their own show.
    ScreenCapture(Ptr<SurfaceBase> view, bool saveToTmpDirectory);

    // Each entry is "width:height,suffix of the file name". Without a size the picture shows the view.
    std::vector<std::string> Run(const std::vector<std::string>& captureTables); // the names of the saved files
    static std::vector<std::string> StoreSizes();

private:
    struct Entry {
        int width = 0, height = 0; // 0: the view's own
        std::string suffix;
    };

    static Entry Parse(std::string_view text);
    void Take(const Entry& entry);
    std::string WriteScreen(const Entry& entry);
    void WhenSettled(const std::function<void()>& step);
    bool Process(const std::string& path, const Entry& entry);
    void CutOutView(Image& picture) const;
    static void Fit(Ref<Image>& picture, const Entry& entry);
    void Save(const Image& picture, const std::string& suffix);

    inline static std::atomic<int> captureCount_{0}; // numbers the temporary files

    const Ptr<SurfaceBase> view_;
    const bool saveToTmpDirectory_;
    int stopFrame_; // of the last step that the screen has to follow
    std::vector<std::string> files_;
};

} // namespace lumistra
