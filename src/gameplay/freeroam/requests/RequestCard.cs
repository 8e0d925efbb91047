using Qavi;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Somebody asks the player for something. The ring around his face is the time to answer; without an answer it is a no.</summary>
internal class RequestCard
{
    public const long WaitTime = 10_000;

    private readonly Image _imgProgress;
    private readonly Image _imgAvatar;
    private readonly Image _imgGender;
    private readonly Text _txtName;
    private readonly Text _txtContent;

    public RequestCard(Transform root)
    {
        Root = root;
        _imgProgress = Find<Image>("Top/ImgProgressBg/ImgProgress");
        _imgAvatar = Find<Image>("Top/Avatar/ImgAvatar");
        _imgGender = Find<Image>("Top/Info/User/H/ImgGender");
        _txtName = Find<Text>("Top/Info/User/H/TxtName");
        _txtContent = Find<Text>("Top/Info/TxtContent");
        Find<TovanButton>("Bot/H/BtnNo").Clicked.Add(() => OnAnswer?.Invoke(false));
        Find<TovanButton>("Bot/H/BtnYes").Clicked.Add(() => OnAnswer?.Invoke(true));
        Hide();
    }

    /// <summary>Also a no when the time is over.</summary>
    public Action<bool>? OnAnswer { get; set; }

    public bool IsShown => Root.SceneObject.ActiveSelf;

    protected Transform Root { get; }

    /// <summary>Server time in milliseconds.</summary>
    private long Arrived { get; set; }

    public void Show(int uid, string name, int gender, string term, long arrived)
    {
        Arrived = arrived;
        _imgAvatar.Sprite = CommonPlayerHeadItem.FaceOf(uid) ?? UIUtils.GetDefaultHeadIcon(gender);
        _imgGender.Sprite = UIUtils.GetGenderSprite(gender);
        _txtName.Value = name;
        _txtContent.Value = Words.Of(term);
        Root.SceneObject.SetActive(true);
        Update();
    }

    public void Hide() => Root.SceneObject.SetActive(false);

    public void Update()
    {
        if (!IsShown)
        {
            return;
        }

        float left = 1 - ((TimeUtil.GetServerTimestamp() - Arrived) / (float)WaitTime);
        _imgProgress.FillAmount = Math.Clamp(left, 0, 1);
        if (left <= 0)
        {
            OnAnswer?.Invoke(false);
        }
    }

    protected T Find<T>(string path) where T : class => Root.Find("Content/V/" + path)!.GetComponent<T>()!;
}
