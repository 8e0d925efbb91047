using cfg;
using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Watches the player's car for one kind of stunt. Thresholds and stunts stand in the praise system's template.</summary>
public abstract class MultiplyScorer : Component, ILifetime
{
    private readonly Lifetime _binding = new();

    /// <summary>The stunt, or its grades from the plain one up.</summary>
    public List<GoodGoodMulKey> Keys = [];

    /// <summary>Ends when the car is given up.</summary>
    CancellationToken ILifetime.DestroyToken => _binding.DestroyToken;

    protected GoodGoodSystem System { get; private set; } = null!;

    protected CarController Car => System.localCar!;

    protected static float Now => (float)Clock.Time;

    /// <summary>The player has another car; whatever was watched before is forgotten.</summary>
    public void OnInit(GoodGoodSystem system)
    {
        System = system;
        Begin();
    }

    public void Dispose() => _binding.End();

    /// <summary>Each physics step in which stunts count.</summary>
    public virtual void OnUpdate(float dt)
    {
    }

    /// <summary>A flight begins, also in the pause after a run.</summary>
    public virtual void OnTakeOff()
    {
    }

    protected virtual void Begin()
    {
    }

    /// <summary>In a convoy only the leader's stunts count.</summary>
    /// <param name="level">1 is the plain grade. What has no such grade is no stunt.</param>
    protected bool RequestExecute(int level = 1) => level >= 1 && level <= Keys.Count && !System.remoteControl && System.AddMul(Keys[level - 1]);

    /// <summary>For what the car itself tells.</summary>
    protected void Hear(Action add, Action remove)
    {
        add();
        _binding.DestroyToken.Register(remove);
    }

    /// <summary>The highest grade whose threshold is reached, 0 for none.</summary>
    protected static int GradeOf(List<float> thresholds, float value)
    {
        int grade = 0;
        while (grade < thresholds.Count && value >= thresholds[grade])
        {
            grade++;
        }

        return grade;
    }
}
