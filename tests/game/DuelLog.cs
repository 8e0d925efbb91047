using System.Globalization;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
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

    /// <summary>Metres up to which a rival counts as company.</summary>
    private const float Sight = 120;

    private readonly List<Moment> _race = [];
    private readonly List<string> _lines = [];
    private readonly List<int> _field = [];
    private IPkData? _duel;
    private int _rival;
    private double _began;
    private double _lookedAt;
    private double _runningSince = -1;

    public int Won { get; private set; }

    public int Lost { get; private set; }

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
        if (_duel is null && DataUtils.duelInfos.FirstOrDefault(duel => duel.ContainsUid(self.Uid) && duel.state == (int)PkState.PkStateRunning) is { } begun)
        {
            _duel = begun;
            _began = seconds;
            _rival = DataUtils.PlayerDatas.Values.First(player => !player.IsSelf && begun.ContainsUid(player.Uid)).Uid;
        }

        if (_duel is not null && self.State == CharacterState.CharacterStatePkRunning)
        {
            _race.Add(See(self, _duel.GetTargetPos(), seconds - _began));
        }
        else if (_duel is not null)
        {
            // The storm or the last race may have cut it short.
            if (_duel.state == (int)PkState.PkStateOver && match.currentGameState == (int)GameState.Running)
            {
                bool hasWon = self.State == CharacterState.CharacterStatePkWinner;
                (Won, Lost) = hasWon ? (Won + 1, Lost) : (Won, Lost + 1);
                Tell(hasWon);
            }

            _race.Clear();
            _duel = null;
        }
    }

    public override string ToString() => $"{string.Join('\n', _lines)}\n{Won} won, {Lost} lost; drivers left each minute: {string.Join(' ', _field)}";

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
        bool isSeen = false;
        if (Camera.Main is { } eye)
        {
            const float Wide = 16f / 9;
            Vector3 seen = eye.Transform.InverseTransformPoint(his);
            float half = MathF.Tan(eye.FieldOfView * MathEx.DegreesToRadians / 2);
            isSeen = seen.Z > 0 && seen.Z < Sight && MathF.Abs(seen.X / seen.Z) < Wide * half;
        }

        PursuitAICarControl? driver = rival?.carLogic?.AIControl as PursuitAICarControl;
        return new Moment(time, Vectors.Flat(goal - mine).Length(), Vectors.Flat(goal - his).Length(), Vectors.Flat(his - mine).Length(), isSeen,
            car.SpeedInHour, rival?.carLogic?.SpeedInHour ?? 0, $"{driver?.BehaveState}, backed out {driver?.ReverseCount}, carried back {driver?.RewindCount}");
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
        _lines.Add(string.Create(CultureInfo.InvariantCulture,
            $"{(hasWon ? "won " : "lost")} against {_rival}, {(isMild ? "mild" : "strong")}, {_race[0].Mine:0} m in {end.Seconds:0.0} s; he covered {_race[0].His - At(5).His:0} m in 5 s; apart: {_race[0].Apart:0} m at Go, {At(5).Apart:0} at 5 s, {half.Apart:0} half way, {end.Apart:0} at the end; his lead {end.Mine - end.His:0} m; in sight {100 * _race.Count(static moment => moment.IsSeen) / _race.Count} %"));
        for (double time = 0; time < end.Seconds; time += time < 6 ? 1 : 4)
        {
            Moment now = At(time);
            _lines.Add(string.Create(CultureInfo.InvariantCulture, $"    {time,3:0} s: {now.Mine,4:0} m at {now.Kmh,3:0} km/h, he {now.His,4:0} m at {now.HisKmh,3:0} km/h, apart {now.Apart:0}{(now.IsSeen ? ", seen" : "")}; {now.Note}"));
        }
    }

    private Moment At(double seconds) => _race.Find(moment => moment.Seconds >= seconds) is { Mine: > 0 } found ? found : _race[^1];

    /// <summary>Metres to go of both, and between them.</summary>
    private readonly record struct Moment(double Seconds, float Mine, float His, float Apart, bool IsSeen, float Kmh, float HisKmh, string Note);
}
