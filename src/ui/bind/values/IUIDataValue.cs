namespace QaviBind;

/// <summary>Reads a typed data value.</summary>
public interface IUIDataValue<out T>
{
    T GetValue();
}
