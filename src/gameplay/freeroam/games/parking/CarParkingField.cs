using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A parking ground. Some of its lots light up, and the player has to stand wholly in one of them in time.</summary>
public sealed class CarParkingField : SelfCarGameTrigger
{
    private const string Parked = "event:/Ui/Game_Common_Parking";
    private const double SecondsToEnjoy = 2;

    private readonly List<SceneObject> _particles = [];
    private CarParkingLot[] _parkingLots = [];
    private CarParkingLot[] _checkingParkingLots = [];
    private CancellationTokenSource? _cts;
    private State _state;
    private float _timer;
    private int _broadcastCount;

    private enum State
    {
        None,
        WaitPark,
        Park,
        ParkSuccess,
    }

    /// <summary>Lots that light up together.</summary>
    public int RandomCount { get; set; } = 5;

    /// <summary>Seconds before they do.</summary>
    public float WaitTime { get; set; } = 5;

    /// <summary>Seconds to get there.</summary>
    public float ParkTime { get; set; } = 30;

    /// <summary>Seconds to stand.</summary>
    public float CarParkSuccessTime { get; set; } = 1;

    /// <summary>What has the lots below it.</summary>
    public SceneObject? ParkingLotRoot { get; set; }

    /// <summary>Shows a lit lot.</summary>
    public SceneObject? WaitParticlePrefab { get; set; }

    public ParticleEmitter? SuccessParticle { get; set; }

    /// <summary>The car has stood in a lot for long enough.</summary>
    internal void ParkSuccess(Transform lot)
    {
        if (_state != State.Park)
        {
            return;
        }

        SuccessParticle?.Transform.SetPose(lot.Position, lot.Rotation);
        ChangeState(State.ParkSuccess);
        WorldChat.TellRound("CarParkingField.cs_5", ++_broadcastCount);
    }

    protected override void OnStarted()
    {
        _parkingLots = ParkingLotRoot?.GetComponentsInChildren<CarParkingLot>() ?? [];
        foreach (CarParkingLot lot in _parkingLots)
        {
            lot.Field = this;
            lot.SceneObject.SetActive(false);
        }
    }

    protected override void OnDestroyed() => _cts?.Cancel();

    protected override void OnGameTriggerEnter(ICar car) => ChangeState(State.WaitPark);

    protected override void OnGameTriggerExit(ICar car) => ChangeState(State.None);

    private void ChangeState(State state)
    {
        if (_state == state)
        {
            return;
        }

        _cts?.Cancel();
        _cts = new CancellationTokenSource();
        Kernel.Event.Invoke(UIEventName.SetParkingActive, false);
        if (_state == State.Park)
        {
            PutOut();
        }

        // Before its work begins: without a wait that ends in the next state at once.
        _state = state;
        switch (state)
        {
            case State.WaitPark:
                Wait(_cts.Token).Forget();
                break;
            case State.Park:
                Park(_cts.Token).Forget();
                break;
            case State.ParkSuccess:
                Enjoy(_cts.Token).Forget();
                break;
        }
    }

    private async GameTask Wait(CancellationToken token)
    {
        _timer = WaitTime;
        await CountDown("CarParkingField.cs_1", token);
        ChangeState(State.Park);
    }

    private async GameTask Park(CancellationToken token)
    {
        LightUp();
        _timer = ParkTime;
        Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of("CarParkingField.cs_4"));
        await CountDown("CarParkingField.cs_2", token);
        ChangeState(State.WaitPark);
    }

    private async GameTask Enjoy(CancellationToken token)
    {
        SuccessParticle?.Play();
        Engine.Sound.Sounds.Play(Parked);
        Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of("CarParkingField.cs_3"));
        await GameTask.Delay(SecondsToEnjoy, token);
        ChangeState(State.WaitPark);
    }

    private async GameTask CountDown(string caption, CancellationToken token)
    {
        Kernel.Event.Invoke(UIEventName.SetParkingActive, true);
        Kernel.Event.Invoke(UIEventName.SetParkingContent, Texts.Of(caption));
        while (_timer > 0)
        {
            await GameTask.NextFrame(token);
            _timer -= Clock.DeltaTime;
            Kernel.Event.Invoke(UIEventName.SetParkingTime, GameTimes.Write(MathF.Max(0, _timer)));
        }
    }

    private void LightUp()
    {
        int count = Math.Min(RandomCount, _parkingLots.Length);
        for (int i = 0; i < count; i++)
        {
            int other = RandomSource.Shared.Range(i, _parkingLots.Length);
            (_parkingLots[i], _parkingLots[other]) = (_parkingLots[other], _parkingLots[i]);
        }

        _checkingParkingLots = _parkingLots[..count];
        for (int i = 0; i < count; i++)
        {
            Transform lot = _checkingParkingLots[i].Transform;
            lot.SceneObject.SetActive(true);
            if (i == _particles.Count && WaitParticlePrefab is { } template)
            {
                _particles.Add(SceneObject.Instantiate(template, Transform));
            }

            if (i < _particles.Count)
            {
                _particles[i].Transform.SetPose(lot.Position, lot.Rotation);
                _particles[i].SetActive(true);
            }
        }
    }

    private void PutOut()
    {
        foreach (CarParkingLot lot in _checkingParkingLots)
        {
            lot.SceneObject.SetActive(false);
        }

        foreach (SceneObject light in _particles)
        {
            light.SetActive(false);
        }
    }
}
