using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>A press changes between 30 and 60 pictures a second.</summary>
public sealed class TargetFrameSwitch : Component, IPointerClick
{
    public Text? CurrentFpsText;

    public void OnPointerClick(PointerEvent pointer) => Set(Window.TargetFrameRate == 60 ? 30 : 60);

    protected override void OnStarted() => Set(60);

    private void Set(int rate)
    {
        Window.TargetFrameRate = rate;
        CurrentFpsText?.Value = $"Max FPS: {rate}";
    }
}
