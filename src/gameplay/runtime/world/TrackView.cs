using Google.Protobuf;
using Tovan.StateSync;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Something that stands on the track from the moment when the race is on, whatever way the match took there.</summary>
public abstract class TrackView<Data, Pb> : BaseView<Data, Pb>
    where Data : BaseObject<Data, Pb>
    where Pb : class, IMessage
{
    /// <summary>May come more than once.</summary>
    protected abstract void CreateAndSetup();

    protected override void OnRunning() => CreateAndSetup();

    protected override void OnJumpRunning() => CreateAndSetup();

    protected override void OnReconnectRunning() => CreateAndSetup();

    protected override void OnReconnectFinal() => CreateAndSetup();
}
