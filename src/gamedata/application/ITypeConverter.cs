namespace Tovan.Vantorra.Config;

/// <summary>Turns stored values into the types that readers ask for.</summary>
public interface ITypeConverter
{
    bool Support(Type type);

    object Convert(Type type, object value);
}
