using System.Numerics;
using cfg;
using QaviFramework;
using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>With which car does the match begin? First come those that one may take, then the own ones that are too good for a beginning, then what there is to win. When the time is up, the one that stands framed is taken.</summary>
public partial class GameSelectCarPanel : IQaviOpen<long, BornInfoModelData>
{
    /// <summary>Before the end, so that the word still reaches the server in time.</summary>
    private const double SecondsToSettle = 1.5;

    // The gamepad's cross has the numbers.
    private static readonly Key[] s_back = [Key.Left, Key.PadStickLeft];
    private static readonly Key[] s_on = [Key.Right, Key.PadStickRight];

    private readonly List<UISelectCarItem> items = [];
    private SheetKeys _keys = null!;
    private UISelectCarItem? selectedItem;
    private BornInfoModelData? data;
    private long stateEndTimestamp;

    /// <summary>Chosen for want of better: the panel opens before it is known what the player drives.</summary>
    private UISelectCarItem? _guess;

    /// <summary>The server has been asked for it.</summary>
    private int _taken;

    /// <summary>In the order in which they are shown.</summary>
    public IReadOnlyList<UISelectCarItem> Cards => items;

    public GameTask<bool> OnOpen(long endTimestamp, BornInfoModelData? data)
    {
        this.data = data;
        stateEndTimestamp = endTimestamp;
        if (items.Count > 0)
        {
            (Find(Chosen()) ?? Find(DataUtils.MyData?.CarId) ?? items[0]).toggle.IsOn = true;
            _guess = DataUtils.MyData?.UserInfo is null ? selectedItem : null;
        }

        return GameTask.FromResult(true);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<long>(0), param.Get<BornInfoModelData>(1));

    protected override void Initialize()
    {
        _keys = OwnerGameObject.GetComponent<SheetKeys>()!;
        _keys.Keys = [.. s_back, .. s_on];
        CardDetalInfo.SceneObject.SetActive(false);
        TipCarNotUnlock.SceneObject.SetActive(false);
        IReadOnlyCollection<int> own = DataUtils.MyData is { } self ? self.BornCarIdList : [];
        foreach (int id in Offered().OrderByDescending(own.Contains).ThenByDescending(static id => id))
        {
            HudKeys.GiveNumber(Add(id, !own.Contains(id)).toggle, own.Contains(id) ? items.Count - 1 : -1, items[^1].Cap);
        }

        if (!DataUtils.GameMode.IsSoloFast())
        {
            // Both choices share one clock.
            Title.Key = "GameSelectCarPanel.ThenStart";
            AddTooGood();
            this.Listen(EventName.GarageUpdateCarList, AddTooGood);
            Lobby?.RequestCarGarageListInfo();
        }
    }

    protected override void OnUpdate(float dt)
    {
        if (_guess is not null && DataUtils.MyData?.UserInfo is not null)
        {
            if (selectedItem == _guess && Find(Chosen()) is { } own)
            {
                own.toggle.IsOn = true;
            }

            _guess = null;
        }

        int step = (Array.Exists(s_on, _keys.WasPressed) ? 1 : 0) - (Array.Exists(s_back, _keys.WasPressed) ? 1 : 0);
        if (step != 0)
        {
            // In Arabic the row begins at the right.
            ChooseNext(Localisation.IsRightToLeft ? -step : step);
        }

        long leftMs = stateEndTimestamp - TimeUtil.GetServerTimestamp();
        if (leftMs is > 0 and < (long)(SecondsToSettle * 1000) && selectedItem is { toggle.IsInteractable: true, config: { } framed } && framed.Id != _taken)
        {
            Take(framed.Id);
        }

        int seconds = (int)Math.Max(0, leftMs / 1000);
        if (seconds != CountDown.Value)
        {
            CountDown.SetValue(seconds);
        }
    }

    protected override void OnEventContinueAction() => Continue().Forget();

    /// <summary>Who has many cars sees only some of them, and numbers of what is not seen do nothing.</summary>
    private void ChooseNext(int step)
    {
        int index = selectedItem is null ? -1 : items.IndexOf(selectedItem) + step;
        if (index >= 0 && index < items.Count && items[index].toggle.IsInteractable)
        {
            items[index].toggle.IsOn = true;
        }
    }

    private static IGamingPeripheralSystem? Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>();

    /// <summary>In this match, else in the garage.</summary>
    private static int? Chosen() => DataUtils.MyData is not { } self ? null
        : self.CarId != StateLoading.NotChosenCar ? self.CarId
        : KnownCars.Of(self.UserInfo?.UserBaseInfo?.DisplayedCar ?? 0);

    private UISelectCarItem? Find(int? carId) => items.Find(card => card.config?.Id == carId && card.toggle.IsInteractable);

    private static IEnumerable<int> Offered()
    {
        CarConfigs cars = Kernel.Inst.GetModule<IGameplayConfig>()!.CarConfigs;
        return cars.DataMap.Values.Where(static car => DataUtils.GameMode.MayBeginWith(car.CarLevel)).Select(static car => car.Id);
    }

    private UISelectCarItem Add(int carId, bool isLocked)
    {
        ToggleGroup group = OwnerGameObject.GetComponentInChildren<ToggleGroup>()!;
        UISelectCarItem card = QaviFactory.Instantiate<UISelectCarItem>((RectTransform)group.Transform)!;
        card.Setup(carId, TipCarNotUnlock);
        card.UpdateLockState(isLocked);
        card.toggle.Group = group;
        card.toggle.Changed.Add(isOn => OnSelect(card, isOn));
        items.Add(card);
        return card;
    }

    /// <summary>What the player has bought is there, and says why he cannot begin with it.</summary>
    private void AddTooGood()
    {
        foreach (CarConfig car in Kernel.Inst.GetModule<IGameplayConfig>()!.CarConfigs.DataMap.Values.OrderBy(static car => car.CarLevel))
        {
            if (!DataUtils.GameMode.MayBeginWith(car.CarLevel) && Lobby?.IsUnlockCar(car.Id) == true && !items.Exists(card => card.config?.Id == car.Id))
            {
                UISelectCarItem card = Add(car.Id, isLocked: true);
                card.Reason.SceneObject.SetActive(true);
                HudKeys.GiveNumber(card.toggle, -1, card.Cap);
            }
        }
    }

    private void OnSelect(UISelectCarItem card, bool isOn)
    {
        card.Selected.SceneObject.SetActive(isOn);
        if (isOn)
        {
            selectedItem = card;
            ShowDetails(card);
        }
        else if (selectedItem == card)
        {
            selectedItem = null;
            CardDetalInfo.SceneObject.SetActive(false);
        }
    }

    private void ShowDetails(UISelectCarItem card)
    {
        if (card.config is { } car)
        {
            TextSelectedCarName.Value = car.CarTitle;
            TextSelectedCarYear.Value = car.CarYear;

            // The labels beside these texts tell the values, not the names of the texts.
            TextSpeed.Value = car.CapabilitySpeed.ToString();
            TextHandling.Value = car.CapabilityAcceleration.ToString();
            TextAcceleration.Value = car.CapabilityTurn.ToString();
            TextLaunch.Value = car.CapabilityCross.ToString();
            TextBraking.Value = car.CapabilityBrake.ToString();
            TextOffRoad.Value = car.CapabilityDrift.ToString();
            if (car.BrandLogo.Length > 0)
            {
                Logo.Sprite = Kernel.Inst.Assets!.Load<Sprite>(car.BrandLogo);
                Logo.SetNativeSize();
            }
        }

        CardDetalInfo.SceneObject.SetActive(true);
        int index = items.IndexOf(card);
        CardDetalInfo.SiblingIndex = index;
        ScrollTo(index / MathF.Max(1, items.Count - 1)).Forget();
    }

    /// <summary>The details make the row longer: all of the chosen card stays in view.</summary>
    private async GameTask ScrollTo(float share)
    {
        await GameTask.AfterLateFrame(DestroyToken);
        OwnerRectTransform.LayoutNow();
        ScrollView.NormalisedPosition = new Vector2(share, 0);
    }

    private void Take(int carId)
    {
        _taken = carId;
        GameLogicConnection.Inst?.RequestSelectBornCar(carId, () => Kernel.Event.Invoke(EventName.REQ_SELECT_CAR_SUCCESS, carId), null);
    }

    private async GameTask Continue()
    {
        if (selectedItem?.config is not { } car)
        {
            Kernel.Log.Info("请选择初始车辆");
            return;
        }

        Take(car.Id);
        await Hide();
        UIUtils.ShowHUDPanel();
        PanelMgr.Inst.Show(PanelName.GameInputControllerPanel, tween: false);
        if (!DataUtils.GameMode.IsSoloFast() && data?.HasSelfSelectedBornPos() != true)
        {
            PanelMgr.Inst.Show(MatchScreens.GameSelectBornPanel, tween: false);
        }
    }
}
