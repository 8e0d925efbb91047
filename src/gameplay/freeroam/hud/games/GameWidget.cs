using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What the display says of one of the games. All share one place: only one is played at a time.</summary>
internal abstract class GameWidget : RoamSection
{
    private readonly RectTransform _root;
    private int _shows;

    protected GameWidget(GameFreeRoamPanel panel, RectTransform root) : base(panel)
    {
        _root = root;
        Voices.Add(root, VoiceKind.Notice);
        SetActive(false);
    }

    public bool IsShown => _root.SceneObject.ActiveSelf;

    protected void SetActive(bool value)
    {
        _shows++;
        _root.SetActive(value);
    }

    /// <summary>Unless it is shown or hidden before.</summary>
    protected async GameTask HideLater(double seconds)
    {
        int show = ++_shows;
        await GameTask.Delay(seconds, DestroyToken);
        if (show == _shows)
        {
            SetActive(false);
        }
    }

    /// <summary>The hundredths of a time are written small.</summary>
    protected static void WriteTime(Text text, string time, string size)
    {
        time = GameTimes.Read(time);
        int point = time.LastIndexOf('.');
        text.Value = point < 0 ? time : $"{time[..point]}<size={size}>{time[point..]}</size>";
    }
}
