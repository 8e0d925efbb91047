using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Vantorra.GamePlay.UI;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Covers the picture, lets the caller change what lies below, and uncovers it again.</summary>
public sealed partial class GameTransitionPanel : IQaviOpen<Action, Action>, IQaviOpen<Action, Action, string>
{
    private const string CountDown = "Assets/Vantorra/Qavi/GamePlay/GameTransitions/Transitions/CountDown.asset";

    private bool isRunning;

    /// <param name="onCutPoint">All is covered.</param>
    public GameTask<bool> OnOpen(Action onCutPoint, Action onEnd) => OnOpen(onCutPoint, onEnd, "");

    /// <param name="sceneName">Loaded while all is covered; empty for none.</param>
    public GameTask<bool> OnOpen(Action onCutPoint, Action onEnd, string sceneName)
    {
        Transition(Kernel.Inst.Assets?.Load<TransitionSettings>(CountDown), sceneName, onCutPoint, onEnd).Forget();
        return GameTask.FromResult(true);
    }

    private async GameTask Transition(TransitionSettings? settings, string sceneName, Action onCutPoint, Action onEnd)
    {
        if (settings is null || isRunning)
        {
            Log.Error("You have to assign a transition.");
            return;
        }

        isRunning = true;
        Play(settings, settings.transitionIn, Cover.SceneObject);
        float speed = settings.autoAdjustTransitionTime && settings.transitionSpeed > 0 ? settings.transitionSpeed : 1;
        await GameTask.DelayReal(settings.transitionTime / speed, DestroyToken);
        onCutPoint();
        if (sceneName.Length > 0)
        {
            await Scenes.Load(sceneName);
            DestroyToken.ThrowIfCancellationRequested();
        }

        Cover.SceneObject.SetActive(false);
        Play(settings, settings.transitionOut, Uncover.SceneObject);
        await GameTask.DelayReal(settings.destroyTime, DestroyToken);
        onEnd();
        Close();
    }

    private static Colour Tinted(Colour colour, Colour tint) => Colour.FromVector(colour.ToVector() * tint.ToVector());

    private static void Play(TransitionSettings settings, string location, SceneObject holder)
    {
        holder.SetActive(true);
        if (Kernel.Inst.Assets?.InstantiateSync(location, holder.Transform) is not { } made)
        {
            return;
        }

        made.SetActive(true);
        made.GetOrAddComponent<CanvasGroup>().CatchesHits = settings.blockRaycasts;
        made.Transform.LocalScale = settings.Scale;
        foreach (Image image in settings.isCutoutTransition ? [] : made.GetComponentsInChildren<Image>())
        {
            image.Colour = Tinted(image.Colour, settings.colorTint);
        }

        foreach (Animator animator in settings.transitionSpeed > 0 ? made.GetComponentsInChildren<Animator>() : [])
        {
            animator.Speed = settings.transitionSpeed;
        }
    }
}
