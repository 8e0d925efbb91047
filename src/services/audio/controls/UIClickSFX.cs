using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;

namespace Vantorra.Logic;

/// <summary>A sound of the control's own at the end of a press.</summary>
public sealed class UIClickSFX : Component, IPointerUp
{
    /// <summary>Path of the sound event.</summary>
    public string? reference;

    public void OnPointerUp(PointerEvent pointer) => Sounds.Play(reference);
}
