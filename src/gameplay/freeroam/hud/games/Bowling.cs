using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Which pins are down.</summary>
internal sealed class Bowling : GameWidget
{
    private readonly SceneObject[] _icons;

    public Bowling(GameFreeRoamPanel panel) : base(panel, panel.Bowling)
    {
        _icons = [.. Enumerable.Range(0, panel.BowlingIcons.ChildCount).Select(i => panel.BowlingIcons.GetChild(i).GetChild(0).SceneObject)];
        Array.ForEach(_icons, static icon => icon.SetActive(false));
        this.Listen(UIEventName.SetBowlingActive, SetActive);
        this.Listen(UIEventName.SetBowlingIsDown, (pin, isDown) =>
        {
            if (pin >= 0 && pin < _icons.Length)
            {
                _icons[pin].SetActive(isDown);
            }
        });
    }
}
