using Vantorra.Logic.Tutorial.Weak;

namespace Tovan.Vantorra.Tutorial;

/// <summary>A hint beside the part of the display that it speaks of. It never gets in the way of a press.</summary>
public sealed partial class WeakGuidePanel
{
    public WeakGuidePanelController Controller { get; private set; } = null!;

    public void Execute(ScriptableWeakGuide script) => Controller.SetTipText(script);

    protected override void Initialize() => Controller = OwnerGameObject.AddComponent<WeakGuidePanelController>();
}
