using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using VantorraV2;
using GameState = Tovan.Vantorra.GamePlay.GameState;
using Ground = Tovan.Vantorra.Car.GroundType;
using Key = Tovan.Engine.Key;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Plays like a beginner: presses what the screens offer and drives with the keys to what he wants.</summary>
internal class Person
{
    /// <summary>He looks at his result before he goes.</summary>
    private const double ReadSeconds = 6;

    private const double SecondsBetweenKeys = 2;

    /// <summary>He has changed cars in a match.</summary>
    public const string AnotherCar = nameof(AnotherCar);

    private readonly Hands _hands = new();
    private readonly Lookout _lookout = new();
    private readonly HashSet<string> _seen = [];
    private readonly HashSet<int> _arrived = [];
    private float _noteSeconds;
    private double _now;
    private double _nextKeyAt;
    private Key _pressed;
    private double _pressedAt;
    private double _readUntil;
    private int _state = -1;
    private CharacterState _own;
    private int _car;

    /// <summary>Something has happened that is worth a picture.</summary>
    public event Action<string>? Moment;

    /// <summary>Each with the time since the program's start.</summary>
    public List<(double Seconds, string Name)> Moments { get; } = [];

    /// <summary>How his drive went, every ten seconds.</summary>
    public List<string> Notes { get; } = [];

    /// <summary>He goes back to the hall from the result.</summary>
    public bool Leaves { get; set; } = true;

    /// <summary>He presses start in the hall.</summary>
    public bool Starts { get; set; } = true;

    public string Name { get; init; } = "Dune Fox";

    /// <summary>Where somebody else wants him to go, and how fast; none while he does as he likes.</summary>
    public Course? Course { get; set; }

    /// <summary>He drives as beginners do: 100 km/h on roads, 65 beside them.</summary>
    public bool IsCareful { get; init; }

    /// <summary>He has let go of the wheel.</summary>
    public bool IsIdle { get; set; }

    public bool IsInHall => WholeGame.IsOpen(PanelName.HallPanel) && !WholeGame.IsOpen(PanelName.LoadingPanel);

    private static string Display => DataUtils.GameMode.IsTeam() ? MatchScreens.GameHUDTeamPanel : PanelName.GameHUDPanel;

    private static string Result => DataUtils.GameMode.IsTeam() ? PanelName.GameTeamResultPanel : PanelName.GameResultPanel;

    private static CarController? Car => DataUtils.MyData?.CarController();

    /// <summary>Before each frame.</summary>
    public virtual void Play(double seconds)
    {
        _now = seconds;
        if (PlayManager.Ins is { data.MyData: { } self } match)
        {
            Watch(match, self, seconds);
            PressKeys(seconds);
            if ((match.data.currentGameState is (int)GameState.Running or (int)GameState.Final || Course is not null) && !IsIdle && !self.IsOut() && Car is { } car)
            {
                if (Course is { } course)
                {
                    _hands.Follow(car, course);
                }
                else
                {
                    Drive(car, self);
                }
            }
            else
            {
                _hands.LetGo();
            }

            return;
        }

        _state = -1;
        _hands.LetGo();
        if (WholeGame.Part<InputField>(PanelName.LoginCharacterCreationPanel, "TsfNicknameInputBox") is { } name)
        {
            name.Value = Name;

            // The first place in the list holds the pattern of the others. Otherwise the face is left to chance.
            const int Faces = 4;
            WholeGame.Part<RectTransform>(PanelName.LoginCharacterCreationPanel, "AvatarList")!.GetChild(1 + (Name.Length % Faces)).SceneObject.GetComponent<Button>()!.Click();
            WholeGame.TryPress(PanelName.LoginCharacterCreationPanel, "BtnNext");
        }
        else if (IsInHall)
        {
            Tell("hall", seconds);
            if (Starts && seconds - _pressedAt > 2 && Kernel.Inst.GetModule<LogicDefines.Interfaces.IGamePlay>()!.RoomInfo is not null)
            {
                _pressedAt = seconds;
                WholeGame.TryPress(PanelName.HallPanel, "BtnMatch");
            }
        }
    }

    public bool HasSeen(string moment) => _seen.Contains(moment);

    /// <summary>Forgets what he has seen: another match is to be told anew.</summary>
    public void BeginAnew()
    {
        _seen.Clear();
        _arrived.Clear();
    }

    private void Watch(PlayManager match, PlayerModelData self, double seconds)
    {
        if (match.data.currentGameState != _state)
        {
            _state = match.data.currentGameState;
            Tell(((GameState)_state).ToString(), seconds);
        }

        if (self.State != _own)
        {
            _own = self.State;
            Tell(_own.ToString(), seconds, isNew: true);
        }

        if (_car != self.CarId && match.data.currentGameState == (int)GameState.Running)
        {
            Tell(_car == 0 ? "FirstCar" : AnotherCar, seconds);
            _car = self.CarId;
        }

        foreach (string panel in (ReadOnlySpan<string>)["GameSelectCarPanel", "GameSelectBornPanel", "GameCountDownPanel", PanelName.GameHUDPanel, PanelName.GameResultPanel, PanelName.GameTeamResultPanel])
        {
            if (WholeGame.IsOpen(panel))
            {
                Tell(panel, seconds);
            }
        }

        _readUntil = WholeGame.IsOpen(Result) ? _readUntil : seconds + ReadSeconds;
    }

    protected void Tell(string moment, double seconds, bool isNew = false)
    {
        if (_seen.Add(moment) || isNew)
        {
            Moments.Add((seconds, moment));
            Moment?.Invoke(moment);
        }
    }

    /// <summary>He takes what the screens offer, by the keys that are written there and nothing else. Each is down for one frame.</summary>
    private void PressKeys(double seconds)
    {
        if (_pressed != Key.None)
        {
            Input.Feed.Release(_pressed);
            _pressed = Key.None;
        }

        if (seconds < _nextKeyAt)
        {
            return;
        }

        _nextKeyAt = seconds + SecondsBetweenKeys;
        _pressed = IsOffered(Result, "BtnBack") ? Leaves && seconds > _readUntil ? Key.Enter : Key.None
            : IsOffered("GameSelectCarPanel", "Cars") || IsOffered("GameSelectBornPanel", "BtnClose") ? Key.Enter
            : IsOffered(Display, "TeamPkReward") ? Key.One
            : IsOffered(PanelName.GameInputControllerPanel, "BtnReset") && WholeGame.Part<Animator>(PanelName.GameInputControllerPanel, "BtnReset")!.GetBool("Active") ? Key.R
            : IsOffered(PanelName.GameInputControllerPanel, "BtnPK") && DataUtils.GameMode != GameMode.FreeRoam ? Key.F
            : Key.None;
        if (_pressed != Key.None)
        {
            Input.Feed.Press(_pressed);
        }
    }

    private static bool IsOffered(string panel, string part) => WholeGame.Part<RectTransform>(panel, part) is { } found && found.SceneObject.ActiveInHierarchy;

    /// <summary>Each frame on the road.</summary>
    protected virtual void Drive(CarController car, PlayerModelData self)
    {
        float dt = (float)WholeGame.FrameSeconds;
        if ((_noteSeconds += dt) > 10)
        {
            _noteSeconds = 0;
            Vector3 at = car.Transform.Position;
            Notes.Add($"{at.X,6:0} {at.Z,6:0} {car.SpeedInHour,4:0} km/h, {Vector3.Distance(at, Aim(car, self)),5:0} m to go, {self.State}, hp {self.Hp}, gold {self.Gold}, rivals {string.Join(' ', DataUtils.PlayerDatas.Values.Where(static p => !p.IsSelf && p.IsAlive()).Select(p => (int)Vector3.Distance(at, p.Position.Position.ToVector3())).Order().Take(4))}");
        }

        bool isOnRoad = car.FL_Wheel is { } wheel && wheel.CurrentGroundConfig.GroundType is Ground.Asphalt or Ground.Asphalt_Smoke or Ground.TextRoad;
        Vector3 here = car.Transform.Position;
        Vector3 next = _lookout.Towards(Aim(car, self), here, 12 + (car.CurrentSpeed * 0.6f), _now);

        // It shows the direction; he does not want to stop there.
        const float Far = 60;
        next = Vectors.Flat(next - here).Length() < Vectors.Flat(Aim(car, self) - here).Length() ? here + (Vectors.Normalise(Vectors.Flat(next - here)) * Far) : next;
        _hands.Drive(car, next, !IsCareful ? float.MaxValue : isOnRoad ? 100 : 65);
    }

    private static Vector3 Aim(CarController car, PlayerModelData self)
    {
        if (self.State == CharacterState.CharacterStateFinalDuel)
        {
            return DataUtils.finalDuelData!.GetTargetPos();
        }

        if (DataUtils.duelInfos.FirstOrDefault(duel => duel.ContainsUid(self.Uid) && duel.state == (int)PkState.PkStateRunning) is { } race)
        {
            return race.GetTargetPos();
        }

        Vector3 place = car.Transform.Position;
        if (DataUtils.duelInfos.FirstOrDefault(duel => duel.ContainsUid(self.Uid) && duel.state == (int)PkState.PkStatePrepare) is { } next)
        {
            // He watches whom he is going to race.
            return DataUtils.PlayerDatas.Values.First(player => player.Team != self.Team && next.ContainsUid(player.Uid)).Position.Position.ToVector3();
        }

        DeadZoneInfoModelData? storm = DataUtils.circleData;
        if (storm is not null && Vector3.Distance(place, storm.AfterCenter.ToVector3()) > storm.AfterRadius.Value * 0.8f)
        {
            return storm.AfterCenter.ToVector3();
        }

        PlayerModelData? rival = DataUtils.PlayerDatas.Values.Where(player => player.Uid != self.Uid && player.IsAlive())
            .MinBy(player => Vector3.DistanceSquared(place, player.Position.Position.ToVector3()));
        return rival?.Position.Position.ToVector3() ?? place + car.Transform.Forward;
    }
}
