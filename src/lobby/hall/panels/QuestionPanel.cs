/*
 * Offers the questionnaire as a link with one card per reward, and claims those rewards when the
 * link is clicked. Opening fills the text and clones the cards; a click sends the request through
 * HallModule. Its IsFinishedQuestion flag decides both whether the cards look picked and whether a
 * reply still pays.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A few questions in the browser, and what the answers are worth.</summary>
public partial class QuestionPanel
{
    private readonly List<CommonItem> CommonItems = [];

    private static HallModule Hall => GamingPeripheralSystem.Instance.GetModule<HallModule>()!;

    protected override GameTask<bool> OnOpen()
    {
        SubTitle.Value = Texts.Of("QuestionPanel.cs_1");
        string address = RichText.Escape(Hall.QuestionUrl);
        TxtLinkTitle.Value = $"<color=accent><u><link=\"{address}\">{address}</link></u></color>";
        LinkTitleLinkHandler.SuccessCallback = ClickLink;
        // A clone takes over the inactive state of its template, so each card has to be switched
        // on by itself.
        TsfCommonItem.SceneObject.SetActive(false);
        foreach (CommonItemData reward in Hall.QuestionnaireRewards)
        {
            SceneObject card = SceneObject.Instantiate(TsfCommonItem.SceneObject, TsfRewardLayout);
            card.SetActive(true);
            CommonItem item = new();
            item.SetUIRefrence((RectTransform)card.Transform);
            item.Show(reward);
            item.SetPicked(Hall.IsFinishedQuestion);
            CommonItems.Add(item);
        }

        return base.OnOpen();
    }

    protected override void OnEventOnCloseAction() => Close();

    /// <summary>Once the browser has the questions, they count as answered.</summary>
    private void ClickLink(string address)
    {
        ThinkingDataImp.TrackAppClick("问卷调查页", "点击链接");
        Hall.ReqFinishQuestionnaire((reply, _) =>
        {
            // Two quick clicks can send two requests. The first reply with rewards sets the flag,
            // so the second stops here and the reward panel opens only once. A reply without
            // rewards leaves the flag alone, and a later click can try again.
            if (reply is not { Rewards.Count: > 0 } || Hall.IsFinishedQuestion)
            {
                return;
            }

            Hall.IsFinishedQuestion = true;
            Kernel.Inst.UI!.OpenPanel(PanelName.CommonRewardsShowPanel, CommonRewardsShowPanelData.Of(reply.Rewards));
            Kernel.Event.Invoke(UIEventName.HallPanel_RedPoint);
            // The reply may outlive the panel. Flag, reward panel and red point are dealt with
            // regardless; only the cards need a living panel.
            if (!DestroyToken.IsCancellationRequested)
            {
                CommonItems.ForEach(static item => item.SetPicked(true));
            }
        });
    }
}
