/*
 * Offers houses to bind and passes each button's type to Bind, which leaves the work to
 * LoginModule. On success the panel closes and CommonRewardsShowPanel opens with the thanks. For a
 * failure no callback is given, so the panel stays open for another press.
 */
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Asks a guest to tie an account to his cars, and thanks him for it.</summary>
public partial class LoginBindAccountPanel
{
    /// <summary>
    /// Shown on the card beforehand and in the reward panel afterwards, so both name the same 500.
    /// </summary>
    private static readonly CommonItemData s_thanks = new() { ID = 0, Num = 500 };

    protected override void Initialize()
    {
        BtnApple.SetActive(false);
        BtnGoogle.SetActive(true);
        CommonItem card = new();
        card.SetUIRefrence((RectTransform)Item.GetChild(0));
        card.Show(s_thanks);
    }

    protected override void OnEventOnBtnBindGoogleplayClickAction() => Bind(LoginType.GooglePlay);

    protected override void OnEventOnBtnBindTwitterClickAction() => Bind(LoginType.Twitter);

    protected override void OnEventOnBtnBindFacebookClickAction() => Bind(LoginType.Facebook);

    protected override void OnEventOnBtnBindAppleClickAction() => Bind(LoginType.Apple);

    protected override void OnEventOnBtnCloseClickAction() => Close();

    /// <summary>Whatever goes wrong, he can try again.</summary>
    private void Bind(LoginType type)
    {
        LoginModule module = GamingPeripheralSystem.Instance.GetModule<LoginModule>()!;
        // A press while a binding runs is dropped, so this panel does not start a second.
        if (!module.IsBindingAccount)
        {
            module.BindAccount(type, OnBindSuccess, null);
        }
    }

    private void OnBindSuccess()
    {
        Close();
        CommonRewardsShowPanelData data = new();
        data.rewardItems.Add(s_thanks);
        Kernel.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, data);
    }
}
