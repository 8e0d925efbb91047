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
        parts.BtnNo.Clicked.Add(() => Answer(false));
        parts.BtnYes.Clicked.Add(() => Answer(true));
        Hide();
    }

    /// <summary>Tells the server; also a no when the time is over. What follows is for its reply and for its refusal.</summary>
    public required Action<bool, Action, Action> OnAnswer { get; init; }

    public bool IsShown => _parts.Root.SceneObject.ActiveSelf;

    /// <summary>Server time in milliseconds.</summary>
    private long Arrived { get; set; }

    /// <summary>The server has not replied yet.</summary>
    private bool IsAnswering { get; set; }

    public void Show(int uid, string name, int gender, string term, long arrived)
    {
        Arrived = arrived;
        IsAnswering = false;
        _parts.ImgAvatar.Sprite = CommonPlayerHeadItem.FaceOf(uid) ?? UIUtils.GetDefaultHeadIcon(gender);
        _parts.ImgGender.Sprite = UIUtils.GetGenderSprite(gender);
        _parts.TxtName.Value = name;
        _parts.TxtContent.Value = Texts.Of(term);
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
            Answer(false);
        }
    }

    /// <summary>The card stays until the server has it. After a yes that did not get through one may press again, and the end of the time says no.</summary>
    private void Answer(bool isYes)
    {
        if (IsAnswering)
        {
            return;
        }

        long asked = Arrived;
        IsAnswering = true;
        OnAnswer(isYes, () => End(true), () => End(!isYes));

        void End(bool isOver)
        {
            // Another one may be asking by now.
            if (Arrived == asked)
            {
                IsAnswering = false;
                if (isOver)
                {
                    Hide();
                }
            }
        }
    }
}
