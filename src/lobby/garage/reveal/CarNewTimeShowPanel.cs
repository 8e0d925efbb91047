using Qavi;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Over the film of a new car: a way to skip, then its name and where to go.</summary>
public partial class CarNewTimeShowPanel
{
    private CarNewGetShow _film = null!;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Get<CarNewGetShow>() is not { Car: { } car } film)
        {
            return GameTask.FromResult(false);
        }

        _film = film;
        Find<TovanText>("CarBrandName").Value = car.CarBrand;
        Find<TovanText>("CarName").Value = car.CarTitle;
        CarPlate.ShowMaker(Find<Image>("CarBrand"), car);
        Find<TovanButton>("SkipBtn").Clicked.Add(film.Skip);
        ShowEnd(false);
        return base.OnOpen(param);
    }

    protected override void OnUpdate(float dt)
    {
        if (_film.CheckEnd())
        {
            ShowEnd(true);
        }
    }

    protected override void OnEventOnBtnOKClickAction() => _film.Leave();

    protected override void OnEventOnBtnCancelClickAction() => _film.ShowDetails();

    private void ShowEnd(bool isOver)
    {
        Find<TovanButton>("SkipBtn").SetActive(!isOver);
        Find<TovanButton>("BtnDetail").SetActive(isOver);
        Find<TovanButton>("BtnOK").SetActive(isOver);
        OwnerRectTransform.FindDeep("CarInfo").SetActive(isOver);
    }

    private T Find<T>(string name) where T : Component => OwnerRectTransform.FindDeep(name)!.GetComponent<T>()!;
}
