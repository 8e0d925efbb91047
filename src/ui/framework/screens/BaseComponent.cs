namespace QaviFramework;

/// <summary>A part that several screens use, such as a row or a player's card.</summary>
public class BaseComponent : UIBase;
