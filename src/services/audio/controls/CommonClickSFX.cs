using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;

namespace Vantorra.Logic;

/// <summary>The usual sound at the end of a press.</summary>
public sealed class CommonClickSFX : Component, IPointerUp
{
    public void OnPointerUp(PointerEvent pointer) => Sounds.Play(ControlSounds.Click);
}
