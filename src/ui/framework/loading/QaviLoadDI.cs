using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>How the interface gets its assets. The module that starts it fills this in. An <c>int</c> names a load for its release; 0 needs none.</summary>
public static class QaviLoadDI
{
    public static Func<string?, string, Type, (EngineObject? Asset, int Handle)>? LoadAssetFunc { get; set; }

    public static Func<string?, string, Type, GameTask<(EngineObject? Asset, int Handle)>>? LoadAssetAsyncFunc { get; set; }

    public static Func<string?, string, bool>? VerifyAssetValidityFunc { get; set; }

    public static Action<int>? ReleaseAction { get; set; }

    public static Action? ReleaseAllAction { get; set; }

    /// <summary>Without counting.</summary>
    public static Func<string, Type, EngineObject?>? LoadAssetUsualFunc { get; set; }

    public static Func<string, Type, GameTask<EngineObject?>>? LoadAssetAsyncUsualFunc { get; set; }

    public static Func<string?, string, (Sprite? Sprite, int Handle)>? LoadSpriteFunc { get; set; }

    public static Func<string?, string, GameTask<(Sprite? Sprite, int Handle)>>? LoadSpriteAsyncFunc { get; set; }
}
