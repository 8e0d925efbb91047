using System.Globalization;
using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>A rival of the lessons. He follows a recorded drive, or a tree drives him.</summary>
public sealed class TutorialAICar : Component, ICarPlayer
{
    private const int UsualCar = 1001;

    // Around the car's number in the name of its look.
    private const int NameStart = 4;
    private const int NameEnd = 5;

    private static readonly List<TutorialAICar> s_all = [];

    private InputPlayback? _inputPlayback;

    /// <summary>0 leaves it to the look that he wears in the scene.</summary>
    public int carId { get; set; }

    public string ownName { get; set; } = "";

    public AICarController car { get; private set; } = null!;

    public Vector3 position => car.Transform.Position;

    /// <summary>Those on the road now.</summary>
    internal static List<TutorialAICar> All => s_all;

    public void SetAIName(string name) => ownName = name;

    public void Play() => _inputPlayback.OrNone()?.Play();

    public void Pause() => _inputPlayback.OrNone()?.Pause();

    public void Resume() => _inputPlayback.OrNone()?.Resume();

    public void Stop() => _inputPlayback.OrNone()?.Stop();

    public void OnEnterPk(ICarPlayer other, TutorialFinishingLine finishingLine)
    {
    }

    public void OnExitPk(ICarPlayer other, bool canceled, bool playerWin)
    {
    }

    public void OnFinalGame(TutorialFinishingLine finishingLine)
    {
    }

    public void TakeDamage(float damage)
    {
    }

    protected override void OnCreated()
    {
        _inputPlayback = GetComponent<InputPlayback>();
        car = SceneObject.GetComponentInChildren<AICarController>(includeInactive: true)!;
        car.IsLocalControl = true;
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);

    protected override void OnStarted()
    {
        car.AutoBind = false;
        car.IsPlayerVehicle = false;
        if (SceneObject.GetComponentInChildren<CarView>() is { } view)
        {
            string number = view.Name.Length > NameStart + NameEnd ? view.Name[NameStart..^NameEnd].Replace("_", "00", StringComparison.Ordinal) : "";
            carId = int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : carId;
            TutorialHelper.SetCarParam(car, carId);
            car.BindView(view, enableLOD: false, isSelf: false);
            return;
        }

        if (carId == 0)
        {
            carId = UsualCar;
            Core.Log.Error("没有默认的carview并且未设置车辆id,自动设置carid为1001.");
        }

        TutorialHelper.SetCarParam(car, carId);
        TutorialHelper.SetCarView(car, carId, car.Transform, isPlayer: false);
    }
}
