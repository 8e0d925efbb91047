namespace QaviBind;

/// <summary>The type of a data value. List_String, Ulong and Double have no value class.</summary>
public enum EUIBindDataType
{
    Bool = 0,
    String = 1,
    Int = 2,
    Float = 3,
    Vector3 = 4,
    List_Int = 5,
    List_Long = 6,
    List_String = 7,
    Long = 8,
    Uint = 9,
    Ulong = 10,
    Double = 11,
    Vector2 = 12,
    Color = 13,
}
