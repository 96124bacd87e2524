#pragma once
#include "stage/DisplayObject.h"

namespace stage {

enum class Align { Left, Center, Right };

/// What is not set stays as the field or the markup has it.
struct TextFormat {
    std::optional<std::string> font;
    std::optional<Color> color;
    std::optional<double> size;
    std::optional<bool> bold;
    std::optional<Align> align;
    std::optional<double> lineGap;
    std::optional<double> letterGap;
    friend bool operator==(const TextFormat&, const TextFormat&) = default;
};

/// A name behind which stands a font file of the program folder; several names may share one file.
void registerFont(const std::string& name, const std::string& path, const std::string& boldPath = "");

/// A typed or stored text as it must stand inside marked-up text.
std::string escapeMarkup(std::string_view text);

/// Text on the stage. It breaks lines at its width (Chinese anywhere but before closing signs), and
/// understands a small markup: <font color='#rrggbb' size='30'>, <b>, <br/>, &lt; &gt; &amp; &quot; &apos;,
/// \n.
class TextField : public DisplayObject {
  public:
    TextField();
    ~TextField() override;
    explicit TextField(const std::string& text, const TextFormat& format = {}, double boxWidth = 0);

    void setText(const std::string& plain);
    void setMarkup(const std::string& markup);
    const std::string& text() const;   ///< without markup
    const std::string& source() const; ///< as it was set
    TextFormat format;                 ///< of the whole field; `applyFormat` changes what is shown now
    void applyFormat(const TextFormat& changes);
    double boxWidth = 0;  ///< 0: as wide as its text, no breaking
    double boxHeight = 0; ///< 0: as high as its text
    bool multiline = true;
    bool shrinkToFit = false; ///< smaller letters rather than a cut text, down to 60 %
    Point textSize() const;   ///< what the text really takes
    int lineCount() const;
    std::vector<Rect> lines() const; ///< where each stands

    // Typing. The field takes the focus when pressed; the input method's composition is shown in place.
    bool editable = false;
    bool password = false;
    int maxChars = 0;              ///< 0: no limit; counted in characters, not bytes
    std::string allowed;           ///< "0-9" or "A-Za-z"; empty: everything printable
    void select(int from, int to); ///< in characters; what is typed next replaces it

    Rect bounds() const override;
    void draw(Painter& painter) const override;

  private:
    friend class Stage;
    void pressAt(Point local, bool select); // the caret goes there
    void type(const std::string& utf8);
    void compose(const std::string& utf8);
    bool edit(const EventInfo& key); // false: the key means nothing to a text
    void changed();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace stage
