namespace QaviBind;

/// <summary>What kind of screen class belongs to a resource.</summary>
public enum EUICodeType
{
    Panel = 0,
    View = 1,
    Component = 2,
}
