using Tovan.Core;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Opens the shop that the player is at. When he drives on, it closes.</summary>
internal sealed class ShopButton : ControlSection
{
    private ShopItem? _showItem;
    private bool _isCarWaiting;

    public ShopButton(GameInputControllerPanel panel) : base(panel)
    {
        panel.BtnShopOpen.Clicked.Add(OnOpenShop);

        // Whoever starts at a shop came there before there was a button.
        _showItem = PlayManager.Ins?.Roots?[ShopView.Root].SceneObject.GetComponentsInChildren<ShopItem>().FirstOrDefault(static shop => shop.IsInteracting);
        this.Listen(GameplayEvent.ShowShopInteractUI, (active, shop) => _showItem = active ? shop : _showItem == shop ? null : _showItem);
    }

    public override void OnUpdate(float dt)
    {
        // Before the start and in the last race the server sells nothing.
        bool isThere = _showItem && DataUtils.currentGameState == (int)GameState.Running && DataUtils.MyData?.IsAlive() == true && CarManager.Instance?.Watching.WatchCar is null;
        Show(Panel.BtnShopOpen, isThere);
        bool isCarWaiting = isThere && PaidCars.WaitAt(_showItem!.Id);
        if (isCarWaiting != _isCarWaiting)
        {
            _isCarWaiting = isCarWaiting;
            Panel.ShopLabel.Value = Texts.Of(isCarWaiting ? "Hud.TakeYourCar" : "Hud.Shop");
        }

        if (!isThere && Kernel.Inst.UI is { } ui && ui.ActiveSelf(PanelName.GameShopPanel))
        {
            ui.ClosePanel(PanelName.GameShopPanel);
        }
    }

    private void OnOpenShop()
    {
        if (_showItem && CarManager.Instance?.Car is { } car)
        {
            car.RB.Velocity = default;
            Kernel.Inst.UI?.OpenPanel(PanelName.GameShopPanel, _showItem.Id);
        }
    }
}
