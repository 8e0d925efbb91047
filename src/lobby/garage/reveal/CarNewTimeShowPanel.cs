using cfg;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Over the film of a new car: a way to skip, then its name and where to go.</summary>
public partial class CarNewTimeShowPanel
{
    private CarNewGetShow _film = null!;
    private CarConfig? _car;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Get<CarNewGetShow>() is not { Car: { } car } film)
        {
            return GameTask.FromResult(false);
        }

        (_film, _car) = (film, car);
        film.ShowStage();
        CarBrandName.Value = car.CarBrand;
        CarName.Value = car.CarTitle;
        CarName.Size *= Math.Min(1, CarName.Rect.Width / CarName.PreferredWidth);
        CarPlate.ShowMaker(CarBrand, car);
        SkipBtn.Clicked.Add(film.Skip);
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

    protected override void OnDestroy()
    {
        if (_car is not null)
        {
            _film.BreakOff(_car);
        }
    }

    private void ShowEnd(bool isOver)
    {
        SkipBtn.SetActive(!isOver);
        BtnDetail.SetActive(isOver);
        BtnOK.SetActive(isOver);
        CarInfo.SetActive(isOver);
    }
}
