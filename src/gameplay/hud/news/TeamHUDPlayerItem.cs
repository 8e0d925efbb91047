using cfg;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The card of one driver: who it is, in what car, and how he is doing.</summary>
public sealed partial class TeamHUDPlayerItem
{
    private const float OutAlpha = 0.5f;

    private static readonly Colour s_followed = Colour.Parse("#FABF41");
    private static readonly Colour s_out = Colour.Parse("#808080");

    private PlayerModelData? thisData;
    private ShownNumber _level = null!;
    private int _shownLevel = -1;

    protected override void Initialize()
    {
        _level = new ShownNumber(CarLevel);

        // The card of who is out is faint; his call is not.
        TeamMessageItem.SceneObject.GetOrAddComponent<CanvasGroup>().IgnoresParents = true;
        this.Listen(GameplayEvent.SHOW_QUICK_MESSAGE, OnShowQuickMessageItem);
    }

    public void ShowData(PlayerModelData player)
    {
        thisData = player;
        if (KnownCars.Find(player.CarId) is { } car && car.CarLevel != _shownLevel)
        {
            _shownLevel = car.CarLevel;
            _level.Set(car.CarLevel);
            CarQualityBg.Sprite = Kernel.Inst.Assets?.Load<Sprite>($"Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/Img_operate_carquality{QualityOf(car.CarLevel)}.png");
        }

        bool isAlive = player.IsAlive();
        PlayerNickName.Value = player.Nickname;
        PlayerNickName.Colour = !isAlive ? s_out : DataUtils.CurPlayerData?.Uid.Value == player.Uid ? s_followed : Colour.White;
        UIUtils.ShowTeamIndexIcon(TeamIndexBg, Team.PlayManager.Ins is null ? 1 : player.Index, UIUtils.TeamIndexSpriteType.Teammate);
        Bg.Alpha = isAlive ? 1 : OutAlpha;
        ImgDisconnect.SetActive((OnlineState)player.OnlineState.Value is OnlineState.OnlineStateDisconnected or OnlineState.OnlineStateExit);
        ImgInPK.SetActive(player.InAnyPK());
    }

    /// <summary>Cars beyond the highest level are as good as those.</summary>
    internal static int QualityOf(int level) => ((CarLevel)Math.Min(level, 10)).Quality;

    /// <summary>Who is out has no car over which his call could stand.</summary>
    private void OnShowQuickMessageItem(bool isSelf, (int Team, int Index, int Uid, QuickMessageId MessageId, string Extra) message)
    {
        if (message.MessageId == QuickMessageId.ResurrectMe && thisData is not null && thisData.Uid == message.Uid)
        {
            TeamMessageItem.SceneObject.GetComponent<GamePlay.TeamMessageItem>()?.ShowMessage(message.MessageId, message.Extra);
        }
    }
}
