using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamePlay;

// The way out of a match.
public sealed partial class LogicGamePlay
{
    private const string HallModule = nameof(HallModule);

    private static readonly EPanelLayer[] s_matchLayers = [EPanelLayer.Panel, EPanelLayer.Popup, EPanelLayer.Tips];

    /// <summary>Ends when the player signs out: whoever stands at the door is led into no hall.</summary>
    private readonly Lifetime _account = new();

    private Dictionary<string, string>? _hallParameters;
    private bool _isLeaving;

    /// <summary>The term of what the player reads in the hall, whichever way leads him there.</summary>
    private string? _reason;

    private bool IsFreeRoam => GameMode.ToGameControllerType() == GameControllerType.FreeRoam;

    /// <summary>The player does not want to leave, but has to.</summary>
    /// <param name="reason">The term of what he reads in the hall.</param>
    public void SendOut(string reason)
    {
        _reason = reason;
        RequestExitGame();
    }

    /// <summary>Asks the match server first, unless the match is over or there is no server that could answer.</summary>
    public void RequestExitGame()
    {
        GameLogicConnection? connection = GameController?.Connection;
        if (DataUtils.IsGameOver() || connection?.IsConnected() != true)
        {
            DoExitGame();
            return;
        }

        if (IsFreeRoam)
        {
            GameController!.OnGameOverBefore?.Invoke();
        }

        CancellationToken signedOut = _account.DestroyToken;
        connection.RequestExitGame((success, code) =>
        {
            if (signedOut.IsCancellationRequested)
            {
                return;
            }

            if (success || code != Protocol.ReplyCodes.TimedOut || !connection.IsConnected())
            {
                DoExitGame();
            }
            else
            {
                _reason = null;
            }
        });
    }

    public void DoExitGame()
    {
        Kernel.LocalSave.DeleteKey(LocalSaveConst.TeamInfoKey);
        if (!IsFreeRoam || GameController is null)
        {
            DoExit().Forget();
            return;
        }

        // The result of free roam is shown before the world goes, but after the match, which knows who has driven.
        UserBaseInfo? player = DataUtils.MyData?.UserInfo?.UserBaseInfo;
        ClosePanels();
        EndMatch();
        Kernel.Inst.UI?.OpenPanel(PanelName.FreeRoomResultPanel, player);
    }

    /// <summary>Takes the match down and enters the hall. Once at a time, however many ask.</summary>
    /// <param name="reason">The term of what the player reads there, if he did not want to leave.</param>
    public async GameTask DoExit(string? reason = null)
    {
        if (_isLeaving)
        {
            return;
        }

        _isLeaving = true;
        StopEntry();
        CancellationToken signedOut = _account.DestroyToken;
        try
        {
            await CoverPicture(null, signedOut);
            ClosePanels();
            EndMatch();
            GameController = null;
            await ClearScenes();
            WorldPreparation.Clear();
            if (signedOut.IsCancellationRequested)
            {
                return;
            }

            Dictionary<string, string> match = _hallParameters ?? [];
            if ((reason ?? _reason) is { } term)
            {
                match[GameToHallParamKey.Notice] = Texts.Of(term);
            }

            Module<IGamingPeripheralSystem>()?.EnterState(HallModule, EnterHallSource.InGame, match);
        }
        finally
        {
            _hallParameters = null;
            _reason = null;
            _isLeaving = false;
        }
    }

    private static void ClosePanels()
    {
        foreach (EPanelLayer layer in s_matchLayers)
        {
            Kernel.Inst.UI?.CloseLayerPanel(layer, EPanelOption.Container);
        }
    }

    /// <summary>What the match was is noted while its data is there.</summary>
    private void EndMatch()
    {
        if (GameController is not { } match)
        {
            return;
        }

        DataManager data = match.DataManager;
        _hallParameters ??= new Dictionary<string, string>
        {
            [GameToHallParamKey.Rid] = data.Rid.ToString(),
            [GameToHallParamKey.GameMode] = data.GameMode.ToString(),
            [GameToHallParamKey.MapId] = ((int)data.GameMode.ToMapId()).ToString(),
            [GameToHallParamKey.GameId] = data.GameId,
        };
        match.GameExit();
        ListenToRoom();
    }

    /// <summary>The places are given: nothing more comes from the match server.</summary>
    private void OnGameOver()
    {
        GameController?.Connection.CloseConnect();
        ListenToRoom();
    }

    private void ListenToRoom() => RoomController.Connection?.AddService(ConnectServiceType.Room);
}
