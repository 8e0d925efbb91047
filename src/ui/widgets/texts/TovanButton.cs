using QaviFramework;

namespace Qavi;

/// <summary>The game's button. It can be held as well.</summary>
public class TovanButton : QaviButton;
