using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>The game's button.</summary>
public class TovanButton : Button;
