namespace Tovan.Vantorra.Entry;

/// <summary>The names that the start of the game goes by.</summary>
public static class EntryConst
{
    public const string ModuleName = "Tovan.Vantorra.Entry";
    public const string DefaultPackageName = "DefaultPackage";

    /// <summary>Code and text of content that lacks what no game can do without.</summary>
    public const int ErrorInitPackage = 100;

    public const string ErrorInitPackageText = "资源初始化失败";
}
