using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <content>What lies before the car's nose, wherever the camera looks.</content>
public partial class SelfPlayerView
{
    private CarFrustumCamera? carFrustumCamera;

    public bool CheckInCarFrustum(Vector3 position) => carFrustumCamera && carFrustumCamera.CheckInCarFrustum(position);

    /// <summary>Whoever is too far away for a duel is not seen.</summary>
    private void LoadCarFrustumCamera()
    {
        carFrustumCamera = carLogic!.GetComponent<CarFrustumCamera>();
        if (carFrustumCamera && DataUtils.configData is { } rules)
        {
            carFrustumCamera.Radius = rules.DuelRange / 1000f;
        }
    }
}
