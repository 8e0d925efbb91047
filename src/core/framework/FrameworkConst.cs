namespace Tovan.Core;

/// <summary>What the framework calls itself and its root object.</summary>
public static class FrameworkConst
{
    public const string FrameworkVersion = "0.0.1";
    public const string FrameworkRootGameObject = "TovanRoot";
}
