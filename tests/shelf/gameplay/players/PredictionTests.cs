/*
 * Checks that a moving body is shown to an observer by prediction, with a new state sent only when
 * the old one no longer foretells the way. Make builds an owner and an observer, and the owner's
 * OnRequestSend plays the network by copying the synced fields across. Run moves the clock and the
 * frame loop together, after which the positions and the number of sends are compared.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay.Tests.Players;

public sealed class PredictionTests : FreshWorld
{
    /// <summary>
    /// Kept across calls of Run, so that the clock goes on from where it stood and never jumps
    /// back.
    /// </summary>
    private long _nowMs = 1_000_000;

    /// <summary>A body on a steady way needs few states, and one that turns is followed all the same.</summary>
    [Fact]
    public void A_body_is_shown_where_its_owner_has_it_and_sent_only_when_it_cannot_be_guessed()
    {
        (SceneObject body, PredictingSync owner) = Make("Owner");
        // Only this side is the owner; the observer moves by what it receives.
        owner.IsOwner = true;
        NetworkSender sender = body.AddComponent<NetworkSender>();
        FixedUpdateVelocityProvider provider = body.AddComponent<FixedUpdateVelocityProvider>();
        (sender.VelocityProvider, sender.PlayerNetworkTransform, owner.Sender) = (provider, owner, sender);
        (SceneObject shown, PredictingSync observer) = Make("Observer");
        (observer.DebugTrailReceived, observer.DebugTrailSmoothPrediction, observer.DebugTrailRawPrediction) = (new("Received"), new("Smooth"), new("Raw"));
        int sent = 0;
        owner.OnRequestSend = () =>
        {
            sent++;
            // The order matters: this call prepares the synced fields, then they are copied, and
            // only then may the observer read them in OnDeserialization.
            owner.OnPreSerialization();
            (observer.SyncedSendTime, observer.Synced, observer.SyncedTeleportingFlipFlop) = (owner.SyncedSendTime, owner.Synced, owner.SyncedTeleportingFlipFlop);
            observer.OnDeserialization();
        };

        Body moved = body.GetComponent<Body>()!;
        moved.Velocity = new Vector3(0, 0, 20);
        Run(3);
        int whileStraight = sent;
        Assert.InRange(Vector3.Distance(body.Transform.Position, shown.Transform.Position), 0, 1);
        // Three seconds are 150 frames, yet a steady way may cost at most 10 sends.
        Assert.InRange(whileStraight, 1, 10);
        Assert.Equal(shown.Transform.Position, observer.DebugTrailSmoothPrediction.Transform.Position);
        Assert.InRange(Vector3.Distance(body.Transform.Position, observer.DebugTrailRawPrediction.Transform.Position), 0, 1);
        Assert.True(observer.DebugTrailReceived.ActiveInHierarchy);
        // The received trail stands where the last state was. At 20 units a second, more than 5
        // behind means a state over a quarter of a second old.
        Assert.True(observer.DebugTrailReceived.Transform.Position.Z < shown.Transform.Position.Z - 5); // an earlier state

        // A sharp turn makes the last prediction wrong, so more has to be sent, and the observer
        // is given a little more room for error.
        moved.Velocity = new Vector3(20, 0, 0);
        Run(1);
        Assert.True(sent > whileStraight);
        Assert.InRange(Vector3.Distance(body.Transform.Position, shown.Transform.Position), 0, 1.5f);
    }

    /// <summary>
    /// On time, the next send is counted from the last one: 10 + 0.125. At 10.2 that moment has
    /// already passed, so it is counted from now: 10.2 + 0.125.
    /// </summary>
    [Theory]
    [InlineData(10, 10.01f, 10.125f)]
    [InlineData(10, 10.2f, 10.325f)] // late: the beat starts anew
    public void Sends_keep_their_beat(float last, float now, float next) => Assert.Equal(next, NetworkSender.NextSend(last, now, 0.125f), 0.0001f);

    private static (SceneObject, PredictingSync) Make(string name)
    {
        SceneObject body = new(name);
        // Without gravity the body keeps the velocity the test gives it.
        body.AddComponent<Body>().UseGravity = false;
        return (body, body.AddComponent<PredictingSync>());
    }

    private void Run(double seconds)
    {
        for (int frame = 0; frame < seconds * 50; frame++)
        {
            // 20 ms for each frame of 0.02 s, so that send times taken from the clock agree with
            // the movement in the frames.
            Clock.SetUtc(_nowMs += 20);
            FrameLoop.RunFrame(0.02);
        }
    }
}
