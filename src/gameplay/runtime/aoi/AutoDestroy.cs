using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Takes its object away after a while: for effects that nobody looks after.</summary>
public sealed class AutoDestroy : Component
{
    /// <summary>Seconds of game time.</summary>
    public float Time { get; set; }

    protected override void OnCreated() => EndLater().Forget();

    private async GameTask EndLater()
    {
        await GameTask.Delay(Time, DestroyToken);
        Destroy(SceneObject);
    }
}
