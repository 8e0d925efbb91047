using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A computer driver: presses what a player would press, and the car reads it like a player's hands.</summary>
public abstract class BaseAIControl : Component, ICarControl
{
    /// <summary>Of the full lock, per second.</summary>
    private const float HorizontalChangeSpeed = 10;

    public BaseAIConfigAsset? AIConfigAsset;

    /// <summary>The layers of what he drives round.</summary>
    public int AiDetectionMask = Layers.Mask("Building", "EnvironmentItem", "CarBody", "AIDetection");

    public BaseAIConfig BaseAIConfig { get; private set; } = new();

    public CarController Car { get; private set; } = null!;

    [Transient]
    public float Acceleration { get; set; }

    [Transient]
    public float BrakeReverse { get; set; }

    /// <summary>Throttle less brake.</summary>
    [Transient]
    public float Vertical
    {
        get => Acceleration - BrakeReverse;
        set => (Acceleration, BrakeReverse) = (MathF.Max(value, 0), MathF.Max(-value, 0));
    }

    [Transient]
    public float Horizontal { get; set; }

    [Transient]
    public float InputVertical { get; set; }

    [Transient]
    public float InputHorizontal { get; set; }

    [Transient]
    public float Pitch { get; set; }

    [Transient]
    public bool HandBrake { get; set; }

    [Transient]
    public bool Boost { get; set; }

    /// <summary>Only the game that drives the car may decide for it.</summary>
    protected bool IsAtTheWheel => Car && Car is not AICarController { IsLocalControl: false };

    /// <summary>Carries the car back to a safe place; to one that the condition accepts.</summary>
    public virtual void RewindCar(Predicate<CarRewindForAI.State>? condition = null)
    {
    }

    protected override void OnStarted()
    {
        Car = GetComponent<CarController>()!;
        Car.CarControl = this;
        if (AIConfigAsset)
        {
            BaseAIConfig = AIConfigAsset.AIConfig;
        }
        else
        {
            Kernel.Log.Error("AIConfigAsset is Null");
        }
    }

    /// <summary>Turns the wheel as fast as a hand does.</summary>
    protected void Steer(float wish) =>
        Horizontal = MathEx.MoveTowards(Horizontal, wish.Clamp(-1, 1), HorizontalChangeSpeed * Clock.FixedStep);
}
