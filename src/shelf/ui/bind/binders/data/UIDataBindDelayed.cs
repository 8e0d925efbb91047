using Tovan.Engine;

namespace QaviBind;

/// <summary>Switches others on and off, at once or after a while. Each change waits for itself, so the last one decides.</summary>
public abstract class UIDataBindDelayed : UIDataBindBool
{
    public UITransitionModeEnum TransitionMode { get; set; }

    /// <summary>Seconds until a change shows, unless it shows at once.</summary>
    public float TransitionTime { get; set; } = 0.1f;

    private protected abstract bool HasTarget { get; }

    private protected abstract void Apply(bool result);

    protected sealed override void OnValueChanged()
    {
        if (!HasTarget)
        {
            return;
        }

        bool result = GetResult();
        if (TransitionMode == UITransitionModeEnum.Instant)
        {
            Apply(result);
        }
        else
        {
            ApplyLater(result).Forget();
        }
    }

    // A task, not a routine: it must reach its end also while the binder itself is hidden.
    private async GameTask ApplyLater(bool result)
    {
        await GameTask.Delay(TransitionTime, DestroyToken);
        Apply(result);
    }
}

/// <summary>Switches one component.</summary>
public sealed class UIDataBindActiveComponent : UIDataBindDelayed
{
    public Component? Target { get; set; }

    private protected override bool HasTarget => Target;

    private protected override void Apply(bool result)
    {
        if (Target)
        {
            Target.Enabled = result;
        }
    }
}

/// <summary>Switches several components.</summary>
public sealed class UIDataBindActiveComponents : UIDataBindDelayed
{
    public List<Component> Targets { get; set; } = [];

    private protected override bool HasTarget => Targets.Count > 0;

    public void SetEnabled(bool enabled)
    {
        foreach (Component target in Targets)
        {
            if (target)
            {
                target.Enabled = enabled;
            }
        }
    }

    private protected override void Apply(bool result) => SetEnabled(result);
}

/// <summary>Switches several objects.</summary>
public sealed class UIDataBindActiveGameObjects : UIDataBindDelayed
{
    public SceneObject[] Targets { get; set; } = [];

    private protected override bool HasTarget => Targets.Length > 0;

    public void SetActive(bool active)
    {
        foreach (SceneObject target in Targets)
        {
            if (target)
            {
                target.SetActive(active);
            }
        }
    }

    private protected override void Apply(bool result) => SetActive(result);
}
