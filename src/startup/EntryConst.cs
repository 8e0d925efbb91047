namespace Tovan.Vantorra.Entry;

/// <summary>The names that the start of the game goes by.</summary>
public static class EntryConst
{
    public const string ModuleName = "Tovan.Vantorra.Entry";
    public const string DefaultPackageName = "DefaultPackage";
}
