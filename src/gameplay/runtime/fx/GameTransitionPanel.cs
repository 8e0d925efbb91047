using System.Numerics;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamePlay.UI;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Covers the picture, lets the caller change what lies below, and uncovers it again.</summary>
public sealed partial class GameTransitionPanel : IQaviOpen<Action, Action>, IQaviOpen<Action, Action, string>
{
    private const string CountDown = "Assets/Vantorra/Qavi/GamePlay/GameTransitions/Transitions/CountDown.asset";

    private static readonly int Color = Material.PropertyId("_Color");

    private bool isRunning;

    /// <summary>The picture begins to be covered.</summary>
    public Action? onTransitionBegin { get; set; }

    /// <summary>All is covered.</summary>
    public Action? onTransitionCutPointReached { get; set; }

    public Action? onTransitionEnd { get; set; }

    public GameTask<bool> OnOpen(Action onCutPoint, Action onEnd) => OnOpen(onCutPoint, onEnd, "");

    /// <param name="sceneName">Loaded while all is covered; empty for none.</param>
    public GameTask<bool> OnOpen(Action onCutPoint, Action onEnd, string sceneName)
    {
        onTransitionCutPointReached = onCutPoint;
        onTransitionEnd = onEnd;
        Transition(Kernel.Inst.Assets?.Load<TransitionSettings>(CountDown), sceneName, 0);
        return GameTask.FromResult(true);
    }

    /// <param name="startDelay">Seconds of real time, as are all of a transition.</param>
    public void Transition(TransitionSettings? transition, float startDelay) => Transition(transition, "", startDelay);

    public void Transition(TransitionSettings? transition, string sceneName, float startDelay)
    {
        if (transition is null || isRunning)
        {
            Log.Error("You have to assign a transition.");
            return;
        }

        isRunning = true;
        Run(transition, sceneName, startDelay).Forget();
    }

    private async GameTask Run(TransitionSettings settings, string sceneName, float startDelay)
    {
        await GameTask.DelayReal(startDelay, DestroyToken);
        onTransitionBegin?.Invoke();
        if (settings.multiplyColorMaterial is null || settings.addColorMaterial is null)
        {
            Log.Warning("There are no color tint materials set for the transition. Changing the color tint will not affect the transition anymore!");
        }

        Play(settings, settings.transitionIn, Cover);
        float speed = settings.autoAdjustTransitionTime && settings.transitionSpeed > 0 ? settings.transitionSpeed : 1;
        await GameTask.DelayReal(settings.transitionTime / speed, DestroyToken);
        onTransitionCutPointReached?.Invoke();
        if (sceneName.Length > 0)
        {
            await Scenes.Load(sceneName);
            DestroyToken.ThrowIfCancellationRequested();
        }

        Cover.SceneObject.SetActive(false);
        Play(settings, settings.transitionOut, Uncover);
        await GameTask.DelayReal(settings.destroyTime, DestroyToken);
        onTransitionEnd?.Invoke();
        Close();
    }

    private static void Play(TransitionSettings settings, string location, RectTransform holder)
    {
        holder.SceneObject.SetActive(true);
        Fit(holder, settings.referenceResolution);
        if (Kernel.Inst.Assets?.InstantiateSync(location, holder) is not { } made)
        {
            return;
        }

        made.SetActive(true);
        made.GetOrAddComponent<CanvasGroup>().CatchesHits = settings.blockRaycasts;
        made.Transform.LocalScale = settings.Scale;
        Tint(made, settings);
        foreach (Animator animator in settings.transitionSpeed > 0 ? made.GetComponentsInChildren<Animator>() : [])
        {
            animator.Speed = settings.transitionSpeed;
        }
    }

    /// <summary>The holder still fills the panel, in units of which the given size just fits.</summary>
    private static void Fit(RectTransform holder, Vector2 size)
    {
        Rect room = ((RectTransform)holder.Parent!).Rect;
        float scale = Math.Min(room.Width / size.X, room.Height / size.Y);
        if (float.IsFinite(scale) && scale > 0)
        {
            holder.SizeDelta = (new Vector2(room.Width, room.Height) / scale) - new Vector2(room.Width, room.Height);
            holder.LocalScale = new Vector3(scale, scale, 1);
        }
    }

    private static void Tint(SceneObject made, TransitionSettings settings)
    {
        // What changes nothing is not worth the draw calls of an effect.
        (Material? material, Colour idle) = settings.colorTintMode switch
        {
            ColorTintMode.Multiply => (settings.multiplyColorMaterial, Colour.White),
            ColorTintMode.Add => (settings.addColorMaterial, Colour.Black),
            _ => default,
        };
        if (settings.isCutoutTransition || material is null || settings.colorTint == idle)
        {
            return;
        }

        material.SetVector(Color, settings.colorTint.ToVector());
        foreach (Image image in made.GetComponentsInChildren<Image>())
        {
            image.Effect = material;
        }
    }
}
