using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Offers the car of the pack or airdrop that the player is at, and asks first when his own is better.</summary>
internal sealed class PickUpButton : ControlSection
{
    private const int None = PickupCarPackDialog.None;

    private readonly Transform _info;
    private readonly TovanText _level;
    private readonly Transform _icon;
    private readonly Transform _textPicked;

    private int carPackIndex = None;
    private int carPackPosIndex = None;
    private int airdropIndex;
    private int carLevel;
    private bool bHavePicked;

    public PickUpButton(GameInputControllerPanel panel) : base(panel)
    {
        Transform button = panel.BtnPickCarPack.Transform;
        _info = button.Find("CarPackInfo")!;
        _level = _info.Find("TextLevel")!.GetComponent<TovanText>()!;
        _icon = button.Find("Image")!;
        _textPicked = button.Find("TextPicked")!;
        panel.BtnPickCarPack.Clicked.Add(OnPickup);
        this.Listen<(bool Active, int Pack, int Place, int Level)>(EventName.ShowCarPackInteractUI, pack => OnShowCarPackInteractUI(pack.Active, pack.Pack, pack.Place, pack.Level));
        this.Listen<bool, int, AirdropInfoModelData?>(EventName.ShowAirdropInteractUI, OnShowAirdropInteractUI);
        this.Listen(EventName.ON_SELF_PLAYER_OUT, Forget);
    }

    private PickupCarPackDialog Dialog => Panel.UIPickupCarPackDialog;

    private bool HasOffer => carPackIndex != None || airdropIndex > 0;

    public override void OnUpdate(float dt) => Show(
        Panel.BtnPickCarPack,
        HasOffer && !GameInputControllerPanel.IsFreeRoam && DataUtils.MyData is { } self && self.State != CharacterState.CharacterStateNewChallenger
            && PlayManager.Ins?.IsPlayerCompletePKButNoReceiveReward() == false);

    private void OnShowCarPackInteractUI(bool active, int pack, int place, int level)
    {
        if (!active && Dialog.CheckIndex(place))
        {
            CloseQuestion();
        }

        // Whatever was offered first keeps the button; of two packs the later one counts.
        if (airdropIndex > 0 || (!active && pack != carPackIndex))
        {
            return;
        }

        (carPackIndex, carPackPosIndex) = active ? (pack, place) : (None, None);
        ShowCarInfo(level, picked: false);
    }

    private void OnShowAirdropInteractUI(bool active, int index, AirdropInfoModelData? airdrop)
    {
        if (!active && Dialog.CheckIndex(index))
        {
            CloseQuestion();
        }

        if (carPackIndex != None)
        {
            return;
        }

        airdropIndex = active ? index : 0;
        bHavePicked = airdrop?.State.Value == (int)AirdropState.AirdropStatePickedUp;
        ShowCarInfo(airdrop?.Car.Level ?? 0, bHavePicked);
    }

    private void ShowCarInfo(int level, bool picked)
    {
        carLevel = level;
        _level.Value = level.ToString();
        int quality = ((CarLevel)level).Quality;
        for (int i = 1; i <= 4; i++)
        {
            _info.Find($"LevelBg{i}")?.SetActive(i == quality);
        }

        _info.SetActive(!picked);
        _icon.SetActive(!picked);
        _textPicked.SetActive(picked);
    }

    private void OnPickup()
    {
        if (carPackIndex != None)
        {
            (int pack, int place) = (carPackIndex, carPackPosIndex);
            AskFirst(place, () => GameLogicConnection.Inst?.RequestPickUpCarPack(pack, () =>
            {
                Kernel.Event.Invoke(EventName.REQ_PICK_CAR_PACK_SUCCESS, place);
                OnShowCarPackInteractUI(false, pack, place, 0);
            }));
        }
        else if (bHavePicked)
        {
            Tip.Show(Words.Of("GameInputControllerPanel_16"));
        }
        else if (airdropIndex > 0)
        {
            int airdrop = airdropIndex;
            AskFirst(airdrop, () => GameLogicConnection.Inst?.RequestPickUpAirdrop(airdrop, () =>
            {
                Kernel.Event.Invoke(EventName.REQ_PICK_AIRDROP_SUCCESS);
                OnShowAirdropInteractUI(false, airdrop, null);
            }));
        }
    }

    private void AskFirst(int index, Action take)
    {
        if (carLevel >= (DataUtils.MyData?.CarLevel ?? 0))
        {
            take();
            return;
        }

        Dialog.SetIndex(index);
        Dialog.SetOnAccept(() =>
        {
            CloseQuestion();
            take();
        });
        Dialog.OwnerGameObject.SetActive(true);
    }

    private void CloseQuestion()
    {
        Dialog.SetOnAccept(null);
        Dialog.SetIndex(None);
        Dialog.OwnerGameObject.SetActive(false);
    }

    private void Forget()
    {
        (carPackIndex, carPackPosIndex, airdropIndex, carLevel, bHavePicked) = (None, None, 0, 0, false);
        CloseQuestion();
    }
}
