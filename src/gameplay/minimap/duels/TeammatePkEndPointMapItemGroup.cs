using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The goal of a team mate's race, and how long one can still join it.</summary>
public sealed class TeammatePkEndPointMapItemGroup : Component
{
    private long _endTime;
    private long _shownSecond = -1;

    public MinimapItem PkEndPoint { get; private set; } = null!;

    public MinimapItem PkEndTimeBk { get; private set; } = null!;

    public MinimapText PkEndTime { get; private set; } = null!;

    /// <param name="time">Server time in milliseconds.</param>
    public void SetEndTime(long time) => _endTime = time;

    public void SetCamera(MinimapCamera? camera)
    {
        PkEndPoint.Camera = PkEndTimeBk.Camera = camera;
        PkEndTime.Camera = camera;
    }

    public void SetPkEndSprite(Sprite? sp) => PkEndPoint.Sprite = PkEndPoint.HighlightSprite = sp;

    protected override void OnCreated()
    {
        PkEndPoint = Transform.Find("EndPoint")!.GetComponent<MinimapItem>()!;
        PkEndTimeBk = Transform.Find("EndTimeBk")!.GetComponent<MinimapItem>()!;
        PkEndTime = Transform.Find("EndTimeTxt")!.GetComponent<MinimapText>()!;
    }

    protected override void OnFrame()
    {
        long rest = _endTime - TimeUtil.GetServerTimestamp();
        if (PkEndTime.SceneObject.ActiveSelf != rest >= 0)
        {
            PkEndTime.SceneObject.SetActive(rest >= 0);
            PkEndTimeBk.SceneObject.SetActive(rest >= 0);
        }

        if (rest >= 0 && rest / 1000 != _shownSecond)
        {
            _shownSecond = rest / 1000;
            PkEndTime.Text = UIUtils.GetFormatTimeStr(rest);
        }
    }
}
