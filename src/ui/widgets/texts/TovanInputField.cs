using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>The game's text entry.</summary>
public class TovanInputField : InputField;
