/*
 * Shows one of the images found under the restore button, chosen by the health that the car's
 * event reports. Until the first event the car counts as whole.
 */
using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How badly the car is bent, in three pictures.</summary>
internal sealed class CarDamageStatus : RoamSection
{
    private readonly Image[] _images;

    public CarDamageStatus(GameFreeRoamPanel panel) : base(panel)
    {
        _images = [.. panel.BtnRestore.SceneObject.GetComponentsInChildren<Image>(includeInactive: true).Where(image => image.Transform != panel.BtnRestore && image.Sprite is not null)];
        this.Listen(EventName.ON_SELF_PLAYER_CAR_HEALTH_PCT_CHANGED, SetCarHealthPct);
        SetCarHealthPct(1);
    }

    public void SetCarHealthPct(float pct)
    {
        // The bounds are thirds: 0.7 shows image 0, 0.5 image 1 and 0.2 image 2, so the order of
        // the images in the hierarchy matters.
        int shown = pct >= 2 / 3f ? 0 : pct >= 1 / 3f ? 1 : 2;
        for (int i = 0; i < _images.Length; i++)
        {
            _images[i].SceneObject.SetActive(i == shown);
        }
    }
}
