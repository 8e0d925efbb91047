using QaviFramework;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Tutorial;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>On the map: there it comes down.</summary>
public sealed class WeakGuide04_2 : ScriptableWeakGuide, IQuickExecuteWeakGuide
{
    /// <summary>Wide enough to see the air drop as well as the own car.</summary>
    private const float Zoom = 0.2f;

    private SceneObject? _highlight;

    public long EndTimestamp { get; private set; }

    internal override bool IsTrue => EndTimestamp >= TimeUtil.GetServerTimestamp() && IsMapThere;

    internal override bool MayBegin => IsTrue;

    protected override bool EndsWithRunning => true;

    private static bool IsMapThere => WeakGuideUtil.MinimapOpen() || PanelMgr.Inst.PanelIsOpening(PanelName.MinimapPanel);

    public override void OnExecute()
    {
        base.OnExecute();
        ShowOnMap(Shown).Forget();
    }

    protected override void Listen(ILifetime match)
    {
        match.Listen<Weak04_1Success>(Trigger);
        match.Listen(EventName.UI_ShowCustomDestination, (_, _, _) => EndAsDone());
    }

    protected override void Point(bool isOn)
    {
        if (!isOn && _highlight is { IsDestroyed: false } mark)
        {
            mark.SetActive(false);
            _highlight = null;
        }
    }

    private void Trigger(Weak04_1Success e)
    {
        EndTimestamp = e.EndTimestamp;
        Execute();
    }

    private async GameTask ShowOnMap(CancellationToken over)
    {
        // It may have waited for its turn. Whoever has put the map away by then wants to see the road.
        if (!IsMapThere)
        {
            EndIfShown(success: false);
            return;
        }

        MinimapPanel? map = await GuideTip.TryOpenPanel<MinimapPanel>();
        if (map is not null && !over.IsCancellationRequested)
        {
            map.SetZoomSlider(Zoom);
            if (map.GetAirdropWarningEffect(EndTimestamp, out RectTransform? warning))
            {
                _highlight = new AirdropWarningParts(warning!).Highlight.SceneObject;
                _highlight.SetActive(true);
            }
        }
    }
}
