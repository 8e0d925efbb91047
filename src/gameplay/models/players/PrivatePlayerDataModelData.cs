using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>What the server tells only those who see a player: his health, gold and shops, and where his car is.</summary>
public partial class PrivatePlayerDataModelData
{
    private string? _lastWheelTuning;

    /// <summary>The car's newest state, from the server's own record or from its driver, whichever came last.</summary>
    public RemotePosition Position { get; private set; } = null!;

    public RemotePlayerPosition PlayerPosition { get; private set; } = null!;

    public Action? OnWheelTuningChanged { get; set; }

    public void UpdatePlayerPosition(PushPositionInfo push)
    {
        PlayerPosition.From(push);
        if (push.Positions.Count > 0)
        {
            Position.Copy(PlayerPosition.GetLatestPos());
        }
    }

    /// <summary>When the data itself has news, the car's place waits for the next check.</summary>
    public override bool Check()
    {
        PlayerPosition.Check();
        return base.Check() || Position.Check() || RigidState.Check();
    }

    protected override void LogicInit()
    {
        Position = new RemotePosition();
        PlayerPosition = new RemotePlayerPosition();
        MarkFieldListener(HP);
        MarkFieldListener(Gold);
        MarkFieldListener(PkBounty);
        MarkFieldListener(PkStraightWinCount);
        MarkFieldListener(WatchingTarget);
        MarkFieldListener(UploadPosFrequency);
        MarkFieldListener(TotalScore);
        MarkFieldListener(TotalPkDefeatCount);
        MarkFieldListener(TotalReviveCount);
        MarkFieldListener(Money);
    }

    protected override void AfterFromPb(PrivatePlayerData message)
    {
        // The server writes its record only when it puts a car somewhere. News of gold or health must not take the car back there.
        if (RigidState.Tick >= Position.Tick)
        {
            Position.Copy(RigidState);
        }

        // By identity: the server's writing the same text again also asks for the car to be tuned again.
        if (!ReferenceEquals(_lastWheelTuning, message.CurrentWheelTuning))
        {
            _lastWheelTuning = message.CurrentWheelTuning;
            OnWheelTuningChanged?.Invoke();
        }
    }
}
