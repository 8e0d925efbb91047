using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;
using GameState = Tovan.Vantorra.GamePlay.GameState;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Notes of a match how close its duels are, and how many drivers are left each minute.</summary>
internal sealed class DuelLog
{
    private const double LookSeconds = 0.1;

    private readonly LastRaceLog _lastRace = new();
    private readonly List<Moment> _race = [];
    private readonly List<string> _lines = [];
    private readonly List<string> _prelude = [];
    private readonly List<int> _field = [];
    private IPkData? _duel;
    private int _rival;
    private double _askedAt;
    private double _began;
    private double _lookedAt;
    private double _runningSince = -1;

    /// <summary>Who asked whom and where the rival was, then and at "Go!"; empty between duels.</summary>
    private string _challenge = "";
    private string _atGo = "";

    public int Won { get; private set; }

    public int Lost { get; private set; }

    private static bool IsRoam => DataUtils.GameMode == LogicDefines.Enums.GameMode.FreeRoam;

    private static int Prepare => IsRoam ? (int)FreeRoamPkState.FreeRoamPkStatePrepare : (int)PkState.PkStatePrepare;

    private static int Running => IsRoam ? (int)FreeRoamPkState.FreeRoamPkStateRunning : (int)PkState.PkStateRunning;

    public bool IsInDuel => _duel is not null;

    /// <summary>After each frame.</summary>
    public void Look(double seconds)
    {
        if (seconds - _lookedAt < LookSeconds || PlayManager.Ins is not { data: { MyData: { } self } match })
        {
            return;
        }

        _lookedAt = seconds;
        CountField(match.currentGameState, seconds);
        _lastRace.Look(self);
        if (_duel is null && _challenge == "" && FindDuel(self, Prepare) is { } asked)
        {
            _askedAt = seconds;
            _rival = RivalIn(asked, self);
            _challenge = $"{(asked is PKMatchInfoModelData { SourceUid.Value: var source } && source != self.Uid ? "was asked" : "asked")}, he {WhereIs(self, _rival)}";
        }

        if (_duel is null && FindDuel(self, Running) is { } begun)
        {
            _duel = begun;
            _began = seconds;
            _rival = RivalIn(begun, self);
            _atGo = $"{WhereIs(self, _rival)}, the goal at {Degrees(self.CarController()!.Transform.InverseTransformPoint(begun.GetTargetPos())):0}°";
        }

        const double Half = 0.5;
        if (_duel is null && _challenge != "" && seconds - _askedAt >= _prelude.Count * Half)
        {
            _prelude.Add(string.Create(CultureInfo.InvariantCulture, $"   {seconds - _askedAt,4:0.0} s after the challenge: he {WhereIs(self, _rival)}"));
        }

        if (_duel is not null && self.State == CharacterState.CharacterStatePkRunning)
        {
            _race.Add(See(self, _duel.GetTargetPos(), seconds - _began));
        }
        else if (_duel is not null)
        {
            bool hasWon = _duel is PKMatchInfoModelData duel ? duel.WinTeamList.Contains(self.Team) : _race.Count > 0 && _race[^1].Mine < _race[^1].His;
            (Won, Lost) = hasWon ? (Won + 1, Lost) : (Won, Lost + 1);

            // The last race cuts it short.
            if (match.currentGameState != (int)GameState.Final)
            {
                Tell(hasWon);
            }

            _race.Clear();
            _prelude.Clear();
            _duel = null;
            _challenge = "";
        }
    }

    public override string ToString() =>
        $"{string.Join('\n', _lines)}\n{Won} won, {Lost} lost; drivers left each minute: {string.Join(' ', _field)}\n{_lastRace}";

    private static IPkData? FindDuel(PlayerModelData self, int state) => DataUtils.duelInfos.FirstOrDefault(duel => duel.ContainsUid(self.Uid) && duel.state == state);

    private static int RivalIn(IPkData duel, PlayerModelData self) =>
        DataUtils.PlayerDatas.Values.First(player => !player.IsSelf && player.Team != self.Team && duel.ContainsUid(player.Uid)).Uid;

    private void CountField(int state, double seconds)
    {
        if (state is not ((int)GameState.Running or (int)GameState.Final))
        {
            return;
        }

        _runningSince = _runningSince < 0 ? seconds : _runningSince;
        if (seconds - _runningSince >= _field.Count * 60)
        {
            _field.Add(DataUtils.PlayerDatas.Values.Count(static player => player.IsAlive()));
        }
    }

    private Moment See(PlayerModelData self, Vector3 goal, double time)
    {
        CarController car = self.CarController()!;
        AIPlayerView? rival = PlayManager.Ins!.view.GetPlayerView(_rival) as AIPlayerView;
        Vector3 mine = car.Transform.Position;
        Vector3 his = rival?.carLogic?.Transform.Position ?? default;
        PursuitAICarControl? driver = rival?.carLogic?.AIControl as PursuitAICarControl;
        return new Moment(time, Vectors.Flat(goal - mine).Length(), Vectors.Flat(goal - his).Length(), Vectors.Flat(his - mine).Length(), Eyes.See(his),
            car.SpeedInHour, rival?.carLogic?.SpeedInHour ?? 0, $"{WhereIs(self, _rival)}; {driver?.BehaveState}, backed out {driver?.ReverseCount}, carried back {driver?.RewindCount}");
    }

    private void Tell(bool hasWon)
    {
        if (_race.Count == 0)
        {
            return;
        }

        bool isMild = DataUtils.GetPlayer(_rival)?.RobotProp.StrategyId.Value is 21001 or 22001;
        Moment end = _race[^1];
        Moment half = _race.Find(moment => Math.Min(moment.Mine, moment.His) < _race[0].Mine / 2);
        string[] facts =
        [
            $"{(hasWon ? "won " : "lost")} against {_rival}, {(isMild ? "mild" : "strong")}, {_race[0].Mine:0} m in {end.Seconds:0.0} s",
            $" he covered {_race[0].His - At(5).His:0} m in 5 s",
            $" apart: {_race[0].Apart:0} m at Go, {At(5).Apart:0} at 5 s, {half.Apart:0} half way, {end.Apart:0} at the end",
            $" his lead {end.Mine - end.His:0} m",
            $" in sight {Seen(end.Seconds)} %, of the first 5 s {Seen(5)} %",
            $" {_challenge}, at Go {_atGo}",
            $" still: {Still(static moment => moment.Kmh):0} s, he {Still(static moment => moment.HisKmh):0} s",
        ];
        _lines.Add(string.Join(';', facts));
        _lines.AddRange(_prelude);
        for (double time = 0; time < end.Seconds; time += time < 6 ? 1 : 4)
        {
            Moment now = At(time);
            _lines.Add(string.Create(CultureInfo.InvariantCulture, $"    {time,3:0} s: {now.Mine,4:0} m at {now.Kmh,3:0} km/h, he {now.His,4:0} m at {now.HisKmh,3:0} km/h, apart {now.Apart:0}{(now.IsSeen ? ", seen" : "")}; {now.Note}"));
        }
    }

    /// <summary>Percent of the race's first seconds.</summary>
    private int Seen(double seconds) => 100 * _race.Count(moment => moment.IsSeen && moment.Seconds <= seconds) / _race.Count(moment => moment.Seconds <= seconds);

    /// <summary>The longest time below walking speed.</summary>
    private double Still(Func<Moment, float> speed)
    {
        const float Walking = 6;
        double longest = 0;
        double since = 0;
        foreach (Moment moment in _race)
        {
            since = speed(moment) > Walking ? moment.Seconds : since;
            longest = Math.Max(longest, moment.Seconds - since);
        }

        return longest;
    }

    /// <summary>As seen from the player's seat: metres, and degrees to the right of his nose.</summary>
    private static string WhereIs(PlayerModelData self, int uid)
    {
        Transform car = self.CarController()!.Transform;
        PlayerView other = PlayManager.Ins!.view.GetPlayerView(uid)!;
        Vector3 seen = car.InverseTransformPoint(other.Pos());
        Vector3 nose = car.InverseTransformDirection(other.Transform()!.Forward);
        return string.Create(CultureInfo.InvariantCulture, $"{Vectors.Flat(seen).Length():0} m off at {Degrees(seen):0}°, nose at {Degrees(nose):0}°, {(other as AIPlayerView)?.carLogic?.SpeedInHour:0} km/h");
    }

    private static float Degrees(Vector3 way) => MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees;

    private Moment At(double seconds) => _race.Find(moment => moment.Seconds >= seconds) is { Mine: > 0 } found ? found : _race[^1];

    /// <summary>Metres to go of both, and between them.</summary>
    private readonly record struct Moment(double Seconds, float Mine, float His, float Apart, bool IsSeen, float Kmh, float HisKmh, string Note);
}
