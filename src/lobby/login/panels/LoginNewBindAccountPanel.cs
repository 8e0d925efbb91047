using Pb;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Other houses' accounts that can be tied to this one, and the present for each.</summary>
public partial class LoginNewBindAccountPanel
{
    private const string ScreenName = "绑定页";

    /// <summary>What the server says of a binding that it refuses.</summary>
    private const int BelongsToAnother = 101;
    private const int HasOneOfThisKind = 102;

    /// <summary>In the order of the cards. The first belongs to the community, which has no page to join yet; Apple's shows on Apple's devices alone.</summary>
    private static readonly (LoginType Type, string Title, string Button)[] s_houses =
    [
        (LoginType.None, "LoginNewBindAccountPanel.cs_5", ""),
        (LoginType.GooglePlay, "LoginNewBindAccountPanel.cs_7", "google"),
        (LoginType.None, "LoginNewBindAccountPanel.cs_8", ""),
        (LoginType.Twitter, "LoginNewBindAccountPanel.cs_9", ""),
        (LoginType.Facebook, "LoginNewBindAccountPanel.cs_10", "facebook"),
    ];

    private readonly List<BindAcountItem> bindAcountItems = [];

    private static LoginModule Module => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!;

    protected override void Initialize()
    {
        Transform[] cards = GridLayoutGroup.Transform.CopyChildren();
        for (int i = 0; i < cards.Length; i++)
        {
            bool isShown = i < s_houses.Length && s_houses[i].Type != LoginType.None;
            cards[i].SceneObject.SetActive(isShown);
            if (isShown)
            {
                bindAcountItems.Add(new BindAcountItem(cards[i], this, s_houses[i].Type, s_houses[i].Title, s_houses[i].Button));
            }
        }
    }

    protected override void Start()
    {
        ThinkingDataImp.TrackAppViewScreen(ScreenName);
        UpdateBindAccountItems();
    }

    protected override void OnEventOnBtnCloseClickAction() => Close();

    private void UpdateBindAccountItems()
    {
        if (!DestroyToken.IsCancellationRequested)
        {
            bindAcountItems.ForEach(static item => item.Show());
        }
    }

    private sealed class BindAcountItem
    {
        private readonly Transform _card;
        private readonly LoginNewBindAccountPanel _panel;
        private readonly LoginType _type;
        private readonly string _button;
        private readonly CommonItem _reward = new();

        public BindAcountItem(Transform card, LoginNewBindAccountPanel panel, LoginType type, string title, string button)
        {
            (_card, _panel, _type, _button) = (card, panel, type, button);
            _reward.SetUIRefrence((RectTransform)card.Find("Item")!);
            card.GetComponentFromChild<TovanText>("Name")!.Value = Texts.Of(title);
            card.GetComponentFromChild<TovanButton>("Btn")!.Clicked.Add(Bind);
            card.GetComponentFromChild<TovanButton>("BtnBound")!.Clicked.Add(TellIsBound);
        }

        private BindReward? Present => Module.GetBindReward(_type);

        public void Show()
        {
            bool isBound = Present is { Received: true };
            _card.Find("Btn").SetActive(!isBound);
            _card.Find("BtnBound").SetActive(isBound);
            _card.Find("ItemReceive").SetActive(isBound);
            bool hasPresent = Present is { Rewards.Count: > 0 };
            _card.Find("Item").SetActive(hasPresent);
            if (hasPresent)
            {
                _reward.Show(new CommonItemData { ID = Present!.Rewards[0].ItemId, Num = Present.Rewards[0].Num });
                _reward.SetEffectActive(!isBound);
            }
        }

        private static void TellIsBound() => Tip.Show(Texts.Of("LoginNewBindAccountPanel.cs_1"));

        private void Bind()
        {
            if (Module.IsBindingAccount)
            {
                return;
            }

            Module.BindAccount(_type, OnBindSuccess, OnBindFail);
            if (_button.Length > 0)
            {
                ThinkingDataImp.TrackAppClick(ScreenName, _button);
            }
        }

        private void OnBindSuccess()
        {
            _panel.Close();
            if (_reward.itemData is { } present)
            {
                CommonRewardsShowPanelData data = new();
                data.rewardItems.Add(present);
                Core.Core.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, data);
            }

            Module.FetchBindThirdReward(_panel.UpdateBindAccountItems);
        }

        /// <summary>The account is somebody's already: does the player want to be that one?</summary>
        private void OnBindFail(int code, string msg, ErrorSc errorSc, LoginType type)
        {
            string? reason = (int)errorSc.ErrorCode switch
            {
                HasOneOfThisKind => "LoginNewBindAccountPanel.cs_3",
                BelongsToAnother => "LoginNewBindAccountPanel.cs_4",
                _ => null,
            };
            if (reason is null)
            {
                return;
            }

            Core.Core.Inst.UI!.OpenPanel(PanelName.CommonConfirmPanel, new CommonConfirmParam
            {
                Title = Texts.Of("LoginNewBindAccountPanel.cs_2"),
                Content = Texts.Of(reason),
                ConfirmCallback = () =>
                {
                    Module.SetLastAutoLogin(type);
                    GamingPeripheralSystem.Instance.Logout();
                    _panel.Close();
                },
            });
        }
    }
}
