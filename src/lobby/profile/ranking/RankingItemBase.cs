using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Vantorra.Logic.GamingPeripheralSystem;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A row of a board: place, player and score. One row of all boards is the chosen one.</summary>
public abstract class RankingItemBase : Component
{
    private const int LastMedal = 3;

    private Image _noImage = null!;
    private Text _noText = null!;
    private Text _noRankedText = null!;
    private Text _nameText = null!;
    private Text _scoreText = null!;
    private Image _sexImage = null!;
    private Image _bg = null!;
    private ImgAvatar _avatar = null!;
    private Transform? _selectedTip;
    private RankingUserInfo? _info;
    private int _idx;

    static RankingItemBase() => FrameLoop.Resetting += ClearPrevSelected;

    /// <summary>Outlives the rows, which show one player after the other.</summary>
    public static RankingUserInfo? selectedInfo { get; private set; }

    public static RankingItemBase? prevSelected { get; private set; }

    public static void ClearPrevSelected()
    {
        if (prevSelected)
        {
            prevSelected.DisSelect();
        }

        (prevSelected, selectedInfo) = (null, null);
    }

    public virtual void Select() => _selectedTip.SetActive(true);

    public virtual void DisSelect() => _selectedTip.SetActive(false);

    /// <param name="showSelf">It is the row of the player himself, below the list.</param>
    public virtual void SetData(int index, RankingUserInfo data, bool showSelf)
    {
        if (data.Equals(selectedInfo))
        {
            prevSelected = this;
            Select();
        }
        else
        {
            DisSelect();
        }

        (_info, _idx) = (data, index);
        ShowPlace(data, showSelf).Forget();
        _scoreText.Value = ScoreOf(data);
        _nameText.Value = data.UserBaseInfo.Nickname;
        _sexImage.Sprite = UIUtils.GetGenderSprite(data.UserBaseInfo.Gender);
        _avatar.Set(data.UserBaseInfo, clickable: true);
    }

    public virtual void SelectDirectly()
    {
        if (prevSelected)
        {
            prevSelected.DisSelect();
        }

        (selectedInfo, prevSelected) = (_info, this);
        Select();
        Kernel.Event.Invoke(new RankedItemSelect(_idx));
    }

    protected abstract string ScoreOf(RankingUserInfo data);

    protected override void OnCreated()
    {
        _noImage = Part<Image>("_noImage");
        _noText = Part<Text>("_noText");
        _noRankedText = Part<Text>("_noRankedText");
        _nameText = Part<Text>("_nameText");
        _scoreText = Part<Text>("_scoreText");
        _sexImage = Part<Image>("_sexImage");
        _bg = Part<Image>("BG");
        _avatar = Part<Image>("avatar").SceneObject.GetOrAddComponent<ImgAvatar>();
        _selectedTip = Transform.FindDeep("selectedTip");
        GetComponent<Button>()!.Clicked.Add(SelectDirectly);
    }

    private T Part<T>(string name) where T : Component => Transform.FindDeep(name)!.GetComponent<T>()!;

    private async GameTask ShowPlace(RankingUserInfo data, bool showSelf)
    {
        _noImage.SetActive(false);
        _noText.SetActive(data.Rank > LastMedal);
        _noRankedText.SetActive(data.Rank <= 0);
        _noText.Value = data.Rank.ToString(CultureInfo.InvariantCulture);
        _noRankedText.Value = Texts.Of("RankedItem_1");
        _bg.SetActive(!showSelf);
        Sprite? frame = showSelf ? null : await UIUtils.GetRankBgImageAsync(data.Rank);
        Sprite? medal = data.Rank is > 0 and <= LastMedal ? await UIUtils.GetRankNoImageAsync(data.Rank) : null;

        // The row may show somebody else by now.
        if (!IsDestroyed && _info == data)
        {
            _bg.Sprite = frame;
            if (medal is not null)
            {
                _noImage.Sprite = medal;
                _noImage.SetNativeSize();
                _noImage.SetActive(true);
            }
        }
    }
}
