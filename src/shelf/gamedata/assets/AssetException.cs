/*
 * Pairs a message with a code for the stage that failed: package set-up, version update or
 * manifest update, with 0 for unknown.
 */
using Tovan.Core;

namespace Tovan.AssetModule;

/// <summary>A failure of the asset module.</summary>
public sealed class AssetException(string message, int errorCode) : TvException(message, errorCode)
{
    public const int ErrorUnknown = 0;
    public const int ErrorInitializePackage = 100;
    public const int ErrorUpdatePackageVersion = 110;
    public const int ErrorUpdatePackageManifest = 120;

    public override void InitModule() => Module = "Tovan.AssetsManager";
}
