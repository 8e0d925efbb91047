/*
 * Fills one card of LoginNewBindAccountPanel and acts on its button. BindAccountItemType picks the
 * row in s_kinds; Discord stands for the community, which has its own reward data, while the
 * houses look theirs up in LoginModule by LoginType. Show draws the card from what that module
 * holds at the moment, so the panel calls it again once new data has come. A press sends the
 * player to the community page or starts BindAccount, which comes back to OnBindSuccess or
 * OnBindFail.
 */
using Pb;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

public partial class LoginNewBindAccountPanel
{
    /// <summary>In the order of the cards.</summary>
    private enum BindAccountItemType
    {
        /// <summary>
        /// The value is both the card's place in the grid and the index into s_kinds: 3 is the
        /// fourth card and gives LoginType.Twitter. Members and rows must move together.
        /// </summary>
        Discord = 0,
        Google = 1,
        Apple = 2,
        Twitter = 3,
        Facebook = 4,
    }

    /// <summary>
    /// For the houses State yields just Unlock or HasReceive; NotReceive arises for the community
    /// alone.
    /// </summary>
    private enum BindAccountRewardState
    {
        /// <summary>Still to be earned.</summary>
        Unlock = 1,

        /// <summary>Earned; it comes by itself.</summary>
        NotReceive = 2,
        HasReceive = 3,
    }

    /// <summary>One account, or the community: what it is worth, and the button that ties it to this one.</summary>
    private sealed class BindAcountItem
    {
        /// <summary>What the server says of a binding that it refuses.</summary>
        private const int BelongsToAnother = 101;
        private const int HasOneOfThisKind = 102;

        /// <summary>X's button was never counted.</summary>
        private static readonly (LoginType Login, string Counted)[] s_kinds =
        [
            (LoginType.None, "discord"), (LoginType.GooglePlay, "google"), (LoginType.Apple, "apple"), (LoginType.Twitter, ""), (LoginType.Facebook, "facebook"),
        ];

        private readonly AccountParts _card;
        private readonly LoginNewBindAccountPanel _panel;
        private readonly BindAccountItemType _type;
        private readonly CommonItem _reward = new();

        public BindAcountItem(Transform card, LoginNewBindAccountPanel panel, BindAccountItemType type)
        {
            (_card, _panel, _type) = (new AccountParts(card), panel, type);
            _reward.SetUIRefrence(_card.Item.Root);
            _card.BtnText.Value = Texts.Of(IsCommunity ? "LoginNewBindAccountPanel.cs_6" : "LoginNewBindAccountPanel.cs_11");
            _card.Btn.Clicked.Add(OnBtnClick);
            _card.BtnBound.Clicked.Add(TellIsBound);
            // Decided once, here; Show leaves the card itself alone. A hidden card still keeps its
            // place, so the numbers of the others hold.
            card.SceneObject.SetActive(IsOffered);
        }

        public bool IsOffered => CanOffer(_type);

        private bool IsCommunity => _type == BindAccountItemType.Discord;

        private LoginType Login => s_kinds[(int)_type].Login;

        /// <summary>
        /// Empty when no data has come or the house has no entry, so callers test the count and not
        /// for null.
        /// </summary>
        private IReadOnlyList<Reward> Rewards => (IsCommunity ? Module.FetchCommunityBindRewardData?.Rewards : Module.GetBindReward(Login)?.Rewards) ?? [];

        /// <summary>
        /// For the community, CanReceived false reads as already received; with it true, the local
        /// visit record in HasJoined decides. A house without data falls to Unlock.
        /// </summary>
        private BindAccountRewardState State => IsCommunity
            ? Module.FetchCommunityBindRewardData switch
            {
                null => BindAccountRewardState.Unlock,
                { CanReceived: false } => BindAccountRewardState.HasReceive,
                _ => HasJoined ? BindAccountRewardState.NotReceive : BindAccountRewardState.Unlock,
            }
            : Module.GetBindReward(Login) is { Received: true } ? BindAccountRewardState.HasReceive : BindAccountRewardState.Unlock;

        public void Show()
        {
            _card.Item.Root.SetActive(Rewards.Count > 0);
            // The card shows the first reward; the panel opened after a binding is given them all.
            if (Rewards.Count > 0)
            {
                _reward.Show(new CommonItemData { ID = Rewards[0].ItemId, Num = Rewards[0].Num });
            }

            bool isReceived = State == BindAccountRewardState.HasReceive;
            _reward.SetEffectActive(!isReceived);
            _card.ItemReceive.SetActive(isReceived);
            // The community's button outlives its reward, so the page can be visited again; a
            // received house swaps Btn for BtnBound, which merely shows a tip.
            _card.Btn.SetActive(IsCommunity || !isReceived);
            _card.BtnBound.SetActive(!IsCommunity && isReceived);
        }

        /// <summary>Not every build has a community, or can reach the other houses.</summary>
        public static bool CanOffer(BindAccountItemType type) => type == BindAccountItemType.Discord ? Config.AppConfig.Community != "" : LoginModule.CanReach(s_kinds[(int)type].Login);

        private static void TellIsBound() => Tip.Show(Texts.Of("LoginNewBindAccountPanel.cs_1"));

        private void OnBtnClick()
        {
            if (IsCommunity)
            {
                _panel.VisitCommunity();
            }
            else if (!Module.IsBindingAccount)
            {
                Module.BindAccount(Login, OnBindSuccess, OnBindFail);
            }

            // Reached also by a press that was ignored above because a binding is under way.
            if (s_kinds[(int)_type].Counted is { Length: > 0 } name)
            {
                ThinkingDataImp.TrackAppClick(ScreenName, name);
            }
        }

        private void OnBindSuccess()
        {
            _panel.Close();
            if (Rewards.Count > 0)
            {
                Kernel.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, CommonRewardsShowPanelData.Of(Rewards));
            }

            // The panel has been told to close by now; UpdateBindAccountItems checks for that
            // before it touches the cards.
            Module.FetchBindThirdReward(_panel.UpdateBindAccountItems);
        }

        /// <summary>The account is somebody's already: does the player want to be that one?</summary>
        private void OnBindFail(int code, string msg, ErrorSc errorSc, LoginType type)
        {
            // Code 101 leads to text cs_4 and 102 to cs_3; another code gives null and ends here
            // without a prompt.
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

            // Nothing changes unless the player confirms: then the present account is signed out
            // and the refused house's type is stored as the last automatic login.
            Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirmPanel, new CommonConfirmParam
            {
                Title = Texts.Of("LoginNewBindAccountPanel.cs_2"),
                Content = Texts.Of(reason),
                ConfirmCallback = () =>
                {
                    // Afterwards: signing out forgets how to come in.
                    GamingPeripheralSystem.Instance.Logout();
                    Module.SetLastAutoLogin(type);
                    _panel.Close();
                },
            });
        }
    }
}
