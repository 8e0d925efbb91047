using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>The rules of custom rooms, in pages to swipe through.</summary>
public partial class HowToPlayPanel
{
    private const int Pages = 5;

    /// <summary>Canvas units a second; slower is no swipe.</summary>
    private const float FlingSpeed = 50;

    private const string Atlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/HowToPlay/Atlas/";

    protected override void Initialize()
    {
        TutorialScrollView.Init(0, static (list, index) => list.NewRow($"Tutorial{index + 1}"));
        TutorialScrollView.Snapped.Add(_ => ShowTutorial());
        TutorialScrollView.Scroll.DragEnded.Add(OnEndDrag);
    }

    protected override void Start()
    {
        TutorialScrollView.SetCount(Pages);
        TutorialScrollView.Redraw();
        ShowTutorial();
    }

    protected override void OnEventOnBtnPrevClickAction() => Turn(-1);

    protected override void OnEventOnbtnNextClickAction() => Turn(1);

    protected override void OnEventOnBtnCoseClickAction() => Close();

    private void Turn(int step)
    {
        int page = TutorialScrollView.NearestIndex + step;
        if (TutorialScrollView.NearestIndex >= 0 && page >= 0 && page < Hightlights.ChildCount)
        {
            TutorialScrollView.GlideTo(page);
        }
    }

    /// <summary>A swipe turns the page that it moves on; against that it only brings the page back.</summary>
    private void OnEndDrag()
    {
        float speed = TutorialScrollView.Scroll.Velocity.X;
        int page = TutorialScrollView.NearestIndex;
        if (TutorialScrollView.ShownByIndex(page) is not { } shown || MathF.Abs(speed) < FlingSpeed)
        {
            return;
        }

        RectTransform view = TutorialScrollView.Scroll.View;
        float aside = view.BoundsOf(shown.Rect).X - view.Rect.X;
        if (aside * speed >= 0)
        {
            TutorialScrollView.GlideTo(Math.Clamp(page - Math.Sign(speed), 0, Pages - 1));
        }
    }

    private void ShowTutorial()
    {
        int page = TutorialScrollView.NearestIndex;
        int dots = Hightlights.ChildCount;
        if (page < 0 || page >= dots)
        {
            return;
        }

        for (int i = 0; i < dots; i++)
        {
            Hightlights.GetChild(i).GetComponent<Image>()!.Sprite = Kernel.Inst.Assets!.Load<Sprite>($"{Atlas}ui_howtoplay_{(i == page ? "select" : "unselect")}.png");
        }

        Btn_Prev.SetActive(page != 0);
        Btn_Next.SetActive(page + 1 != dots);
    }
}
