using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;

namespace Vantorra.Logic;

/// <summary>The click of a control that closes something.</summary>
public sealed class CloseClickSFX : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => Sounds.Play(ControlSounds.ClickClose);
}
