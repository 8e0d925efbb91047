using Tovan.Core.Utils;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Somebody asks the player for something. The ring around his face is the time to answer; without an answer it is a no.</summary>
internal sealed class RequestCard
{
    public const long WaitTime = 10_000;

    private readonly RequestParts _parts;

    public RequestCard(RequestParts parts)
    {
        _parts = parts;
        parts.BtnNo.Clicked.Add(() => OnAnswer?.Invoke(false));
        parts.BtnYes.Clicked.Add(() => OnAnswer?.Invoke(true));
        Hide();
    }

    /// <summary>Also a no when the time is over.</summary>
    public Action<bool>? OnAnswer { get; set; }

    public bool IsShown => _parts.Root.SceneObject.ActiveSelf;

    /// <summary>Server time in milliseconds.</summary>
    private long Arrived { get; set; }

    public void Show(int uid, string name, int gender, string term, long arrived)
    {
        Arrived = arrived;
        _parts.ImgAvatar.Sprite = CommonPlayerHeadItem.FaceOf(uid) ?? UIUtils.GetDefaultHeadIcon(gender);
        _parts.ImgGender.Sprite = UIUtils.GetGenderSprite(gender);
        _parts.TxtName.Value = name;
        _parts.TxtContent.Value = Words.Of(term);
        _parts.Root.SceneObject.SetActive(true);
        Update();
    }

    public void Hide() => _parts.Root.SceneObject.SetActive(false);

    public void Update()
    {
        if (!IsShown)
        {
            return;
        }

        float left = 1 - ((TimeUtil.GetServerTimestamp() - Arrived) / (float)WaitTime);
        _parts.ImgProgress.FillAmount = Math.Clamp(left, 0, 1);
        if (left <= 0)
        {
            OnAnswer?.Invoke(false);
        }
    }
}
