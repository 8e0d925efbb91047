using System.Numerics;
using Google.Protobuf;
using Tovan.Core;
using Tovan.Engine;
using Tovan.StateSync;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What duels and the final race have in common: a goal, and cars of this client that reach it and are reported until the server knows.</summary>
public abstract class RaceView<Data, Pb> : BaseView<Data, Pb>
    where Data : BaseObject<Data, Pb>
    where Pb : class, IMessage
{
    private const double SecondsBetweenTries = 0.2;

    /// <summary>The server waits for nothing more from this car.</summary>
    private const int TooLate = 500;

    private readonly HashSet<int> _arrived = [];

    /// <summary>Under which the statistics know the race: its number, and 1 for a duel or 2 for the final race.</summary>
    protected abstract (int Id, int Type) StatisticsKey { get; }

    protected abstract IEnumerable<int> Racers { get; }

    public abstract Vector3 GoalPoint { get; }

    /// <summary>Server time in milliseconds.</summary>
    protected abstract long RaceStart { get; }

    protected PlayerModelData? MyData => _controller?.DataManager.MyData;

    public override void OnInit(Data? data)
    {
        base.OnInit(data);
        this.Listen(GameplayEvent.REQ_SUBMIT_DUEL_RESULT, NotifyReqSubmitDuelResult);
    }

    public void NotifyReqSubmitDuelResult(OpaqueActionModel.DuelRequestData duelRequestData)
    {
        if (IsDue(duelRequestData) && !_arrived.Contains(duelRequestData.Uid))
        {
            OnReqSubmitDuelResult(duelRequestData);
        }
    }

    /// <summary>Asks again after a moment, if it is still worth it then.</summary>
    public async GameTask NotifyReqSubmitDuelResultAsync(OpaqueActionModel.DuelRequestData duelRequestData)
    {
        await GameTask.Delay(SecondsBetweenTries, DestroyToken);
        NotifyReqSubmitDuelResult(duelRequestData);
    }

    public void NotifyReqSubmitDuelResultSuccess(int uid) => _arrived.Add(uid);

    /// <summary>Counts how the cars are driven that this client may drive, each from the moment when it is there.</summary>
    protected void NotifyOnDuelBegin()
    {
        foreach (PlayerModelData player in CountedPlayers())
        {
            BeginStatistics(player).Forget();
        }
    }

    protected void NotifyOnDuelEnd()
    {
        foreach (PlayerModelData player in CountedPlayers())
        {
            if (player.CarController()?.GetComponent<CarStatistics>() is { } statistics)
            {
                statistics.OnDuelEnd(player.Uid, StatisticsKey.Id, StatisticsKey.Type);
            }
        }
    }

    public PlayerModelData? CurWatchPlayerData() => CarManager.Instance?.Watching.WatchCar?.PlayerData;

    /// <summary>The arrow on the ground before the player's car.</summary>
    protected void PointTo(Vector3? goal) => _controller?.ViewManager.GetSelfPlayerView()?.PointTo(goal);

    /// <summary>Whether a car that touched a goal has touched this one, while it counts.</summary>
    protected abstract bool IsDue(OpaqueActionModel.DuelRequestData request);

    /// <summary>The server has accepted the arrival of a car of this client.</summary>
    /// <param name="isOwn">The player's own car, not one of a computer driver.</param>
    protected virtual void OnArrived(PlayerModelData player, bool isOwn)
    {
    }

    /// <summary>The notice to the other players.</summary>
    protected abstract string TellArrival(PlayerModelData player);

    /// <param name="sourceUid">0 for the player's own car.</param>
    /// <param name="timestamp">Server time in milliseconds.</param>
    /// <param name="onAnswer">Whether it is accepted, and the server's code.</param>
    protected virtual void SendFinish(GameLogicConnection connection, int sourceUid, long timestamp, float seconds, Action<bool, int> onAnswer) =>
        connection.RequestFinish(seconds, timestamp, onAnswer, sourceUid);

    protected virtual void OnReqSubmitDuelResult(OpaqueActionModel.DuelRequestData duelRequestData)
    {
        if (_controller is null)
        {
            return;
        }

        int uid = duelRequestData.Uid;
        bool isOwn = uid == _controller.SelfUid();
        GameLogicConnection connection = _controller.Connection;

        // The server compares the arrival with where it knows the car to be.
        _controller.ViewManager.TrySendPosInfo(uid);
        SendFinish(connection, isOwn ? 0 : uid, duelRequestData.finishTimestamp, (duelRequestData.finishTimestamp - RaceStart) / 1000f, OnAnswer);

        void OnAnswer(bool success, int code)
        {
            if (IsRemoved)
            {
                return;
            }

            if (!success)
            {
                if (code != TooLate)
                {
                    NotifyReqSubmitDuelResultAsync(duelRequestData).Forget();
                }

                return;
            }

            NotifyReqSubmitDuelResultSuccess(uid);
            if (isOwn)
            {
                // He rolls on beyond the goal, and need not turn back.
                PointTo(null);
            }

            if (_controller?.DataManager.PlayerDatas.GetValueOrDefault(uid) is { } player)
            {
                OnArrived(player, isOwn);
                connection.RequestOpaqueAction(TellArrival(player), null);
            }
        }
    }

    private IEnumerable<PlayerModelData> CountedPlayers() => Racers
        .Select(uid => _controller?.DataManager.PlayerDatas.GetValueOrDefault(uid))
        .OfType<PlayerModelData>()
        .Where(static player => player.IsSelf || player.IsRobot);

    private async GameTask BeginStatistics(PlayerModelData player)
    {
        await GameTask.Until(() => player.CarController() is not null, DestroyToken);
        CarController car = player.CarController()!;
        if (car is not AICarController { IsLocalControl: false } && car.GetComponent<CarStatistics>() is { } statistics)
        {
            statistics.OnDuelBegin(player.Uid, StatisticsKey.Id, StatisticsKey.Type);
        }
    }
}
