namespace QaviBind;

/// <summary>What a screen event can carry.</summary>
public enum EUIEventParamType
{
    /// <summary>A pooled <see cref="UIBindParamVo"/>.</summary>
    ParamVo = 0,
    Object = 1,
    Bool = 2,
    String = 3,
    Int = 4,
    Float = 5,
    Vector3 = 6,
    List_Int = 7,
    List_Long = 8,
    List_String = 9,
    Long = 10,
    Uint = 11,
    Ulong = 12,
    Double = 13,
    Vector2 = 14,
    SceneObject = 15,
}
