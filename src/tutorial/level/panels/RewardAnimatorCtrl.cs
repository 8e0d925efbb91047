using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Tutorial;

/// <summary>Opens the present: its clip says when it is open.</summary>
public sealed class RewardAnimatorCtrl : Component
{
    /// <summary>Seconds; a clip that says nothing must not keep the present shut.</summary>
    private const double LongestOpening = 3;

    private bool flagOpend;

    public void Open()
    {
        flagOpend = false;
        GetComponent<Animator>()?.SetTrigger("Open");
    }

    public async GameTask OpenAndWaitOpend()
    {
        Open();
        double patience = Clock.UnscaledTime + LongestOpening;
        await GameTask.Until(() => flagOpend || Clock.UnscaledTime > patience, DestroyToken);
    }

    [CalledByClip]
    public void OnOpend() => flagOpend = true;

    [CalledByClip]
    public void ShowEffect() => Kernel.Log.Info("ShowEffect");
}
