using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Tests;

/// <summary>A match without a server: the test writes its state, and the client's data reads it as it would from the wire.</summary>
internal sealed class DeskMatch : IDisposable
{
    public const int Self = 1;

    private readonly StateWriter _writer = new();
    private readonly GameReplicator _replicator = new();
    private Game _sent = new();

    public DeskMatch(GameBaseController? controller = null)
    {
        Eye.Open();
        Controller = controller ?? new Solo.GameController();
        Controller.SetUid(Self);
        Controller.Init();
    }

    public GameBaseController Controller { get; }

    public DataManager Data => Controller.DataManager;

    /// <summary>What the server would keep.</summary>
    public Game State { get; } = new() { GameData = new GameData(), PrivateDataMap = new PrivateData { PlayerData = new PrivatePlayerData { Uid = Self } } };

    public GameData Common => State.GameData;

    public static Player Driver(int uid, int team, int index = 1) =>
        new() { Uid = uid, Team = team, Index = index, OnlineState = 1, AliveState = 1, CharacterState = 1, Car = new CarInfo { Id = 1001, Level = 1 }, RobotProp = new RobotProp() };

    public static CheckPoint Goal(int id, double x, double z) => new() { Id = id, Pos = new Position { X = x, Z = z } };

    /// <summary>Sends what has changed since the last time.</summary>
    public void Send()
    {
        byte[] message = _sent.GameData is null ? _writer.Snapshot(State) : _writer.Diff(_sent, State);
        _sent = State.Clone();
        Apply(message);
    }

    public byte[] Write(Action change)
    {
        change();
        byte[] message = _writer.Diff(_sent, State);
        _sent = State.Clone();
        return message;
    }

    public void Apply(byte[] message)
    {
        Assert.Equal(DiffError.None, _replicator.ApplyDiffBuffer(message));
        Data.UpdateGameInfo(_replicator.Game());
    }

    /// <summary>Lets every stage of news be told, one a frame.</summary>
    public void Announce()
    {
        while (Data.CheckDataUpdate())
        {
        }
    }

    public void Place(int uid, double x, double z) => Data.PlayerDatas[uid].Position.Position.Copy(new System.Numerics.Vector3((float)x, 0, (float)z));

    public void Dispose()
    {
        Controller.GameExit();
    }
}
