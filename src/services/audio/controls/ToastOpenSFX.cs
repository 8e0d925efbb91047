using Tovan.Engine;
using Tovan.Engine.Sound;

namespace Vantorra.Logic;

/// <summary>Sounds whenever its toast is shown.</summary>
public sealed class ToastOpenSFX : Component
{
    protected override void OnEnabled() => Sounds.Play(ControlSounds.ToastOpen);
}
