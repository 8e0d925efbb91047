using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Switches its object off a while after that was switched on.</summary>
public sealed class AutoHide : Component
{
    public float Seconds = 1;

    protected override void OnEnabled() => Hide(DisableToken).Forget();

    private async GameTask Hide(CancellationToken off)
    {
        // New cars also come while time stands still.
        await GameTask.DelayReal(Seconds, off);
        SceneObject.SetActive(false);
    }
}
