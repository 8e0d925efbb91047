namespace QaviBind;

/// <summary>Ties a screen's two classes to its resource.</summary>
public struct UIBindVo
{
    /// <summary>The framework's base: a panel, a view or a component.</summary>
    public Type CodeType;

    /// <summary>The generated class.</summary>
    public Type BaseType;

    /// <summary>The hand-written class, which is the one that gets made.</summary>
    public Type CreatorType;

    public string PkgName;

    /// <summary>For a panel also its name.</summary>
    public string ResName;

    public string ResPath;

    /// <summary>Makes the screen object; without it the type is asked for its constructor.</summary>
    public Func<object>? Create;
}
