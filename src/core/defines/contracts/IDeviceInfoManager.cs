using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.LogicDefines.Interfaces;

/// <summary>The device's grade and the player's graphics settings, one set for the hall and one for matches.</summary>
/// <remarks>Without a scene an operation means the kind of scene that is shown. With one, the engine changes only if that kind is shown.</remarks>
public interface IDeviceInfoManager
{
    EDevicePerformanceLevel DevicePerformanceLevel { get; }

    /// <summary>Brings back the stored settings, or chooses the first ones. The levels below are known only afterwards.</summary>
    GameTask CheckPerformance();

    EGraphicsLevel GetDefaultGraphicsLevel();

    EGraphicsLevel GetMaxGraphicsLevel();

    EGraphicsLevel GetGraphicsLevel();

    EGraphicsLevel GetGraphicsLevel(SceneEnum scene);

    /// <summary>False, and nothing changes, for the present level and for one that is too much for the device.</summary>
    bool SetGraphicsLevel(EGraphicsLevel graphicsLevel);

    bool SetGraphicsLevel(SceneEnum scene, EGraphicsLevel graphicsLevel);

    EFrameRateLevel GetMaxFrameRateLevel(EGraphicsLevel graphicsLevel);

    EFrameRateLevel GetDefaultFrameRateLevel(EGraphicsLevel graphicsLevel);

    /// <summary>Frames a second.</summary>
    int GetFrameRate(EFrameRateLevel level, SceneEnum scene);

    EFrameRateLevel GetFrameRateLevel();

    EFrameRateLevel GetFrameRateLevel(SceneEnum scene);

    void SetFrameRateLevel(EFrameRateLevel level);

    void SetFrameRateLevel(SceneEnum scene, EFrameRateLevel level);

    void SetShadowEnabled(bool enabled);

    void SetShadowEnabled(SceneEnum scene, bool enabled);

    bool GetShadowEnabled();

    bool GetShadowEnabled(SceneEnum scene);

    void SetTAA(SceneEnum scene, TAAQualityLevel taaQuality, TAASharpnessLevel taaSharpness);

    void SetTAAQuality(SceneEnum scene, TAAQualityLevel taaQuality);

    void SetTAASharpness(SceneEnum scene, TAASharpnessLevel taaSharpness);

    void SetTAA(TAAQualityLevel taaQuality, TAASharpnessLevel taaSharpness);

    void SetTAAQuality(TAAQualityLevel taaQuality);

    void SetTAASharpness(TAASharpnessLevel taaSharpness);

    /// <summary>Straight to the camera, stored nowhere.</summary>
    /// <param name="sharpness">0 to 1.</param>
    void SetTAADebug(byte taaQuality, float sharpness);

    TAAQualityLevel GetTAAQuality(SceneEnum scene);

    TAASharpnessLevel GetTAASharpness(SceneEnum scene);

    void GetTAA(SceneEnum scene, out TAAQualityLevel taaQuality, out TAASharpnessLevel taaSharpness);

    TAAQualityLevel GetTAAQuality();

    TAASharpnessLevel GetTAASharpness();

    void GetTAA(out TAAQualityLevel taaQuality, out TAASharpnessLevel taaSharpness);

    void SetDistanceLODBias(int lodBias);

    int GetDistanceLODBias();

    /// <summary>Kept between 0.2 and 10.</summary>
    void SetDistanceLODScale(float scale);

    float GetDistanceLODScale();

    void SetRadialBlur(RadialBlur radialBlur);

    RadialBlur GetRadialBlur();

    void SetDynamicCamera(DynamicCamera dynamicCamera);

    DynamicCamera GetDynamicCamera();

    void SetVehicleVFX(VehicleVFX vehicleVFX);

    VehicleVFX GetVehicleVFX();

    /// <param name="lodFixed">Below 0 the level follows the distance.</param>
    void SetSelfCarDistanceLODBias(int lodBias, int lodFixed);

    (int LodBias, int LodFixed) GetSelfCarDistanceLODBias();

    int GetSelfCarFixedLodCollider();

    /// <param name="lodMaxed">Below 0 there is no limit.</param>
    void SetOtherCarDistanceLODBias(int lodBias, int lodMaxed);

    (int LodBias, int LodMaxed) GetOtherCarDistanceLODBias();

    int GetOtherCarFixedLodCollider();

    /// <summary>Whether a match that stays too slow is drawn more simply.</summary>
    void SetAutoGraphicsLevel(bool enabled);

    bool GetAutoGraphicsLevel();

    ResolutionLevel GetResolutionLevel();

    ResolutionLevel GetResolutionLevel(SceneEnum scene);

    void SetResolutionLevel(ResolutionLevel level);

    void SetResolutionLevel(SceneEnum scene, ResolutionLevel level);
}
