using Tovan.Vantorra.Car;

namespace Vantorra.Logic.GoodGood;

/// <summary>Points for drifting, as long as somebody steers: idle hands and a stuck key end the cycle.</summary>
internal sealed class DriverWatch(GoodGoodSystem system)
{
    private readonly InputRecord _lastFrameCarControl = new();
    private float _hasInputTimer;
    private float _sameInputTimer;

    /// <summary>What begins without the driver's doing ends at once.</summary>
    public void OnCycleBegin() => _hasInputTimer = system.inputTimeLimit;

    /// <returns>Whether the car slides and that earns points.</returns>
    public bool OnUpdate(float dt)
    {
        if (system.localCar!.CarControl is not { } input)
        {
            return false;
        }

        bool hasInput = input.HasInput();
        bool isSame = ICarControl.Same(input, _lastFrameCarControl);
        _lastFrameCarControl.FromCarControl(input);
        if (!isSame)
        {
            system.canEnterCycle = true;
        }

        _hasInputTimer = system.scoring && !hasInput ? _hasInputTimer + dt : 0;
        _sameInputTimer = system.scoring && hasInput && isSame ? _sameInputTimer + dt : 0;
        if (_hasInputTimer > system.inputTimeLimit || _sameInputTimer > system.sameInputTimeLimit)
        {
            system.canEnterCycle = _sameInputTimer <= system.sameInputTimeLimit;
            system.StopCycle();
        }

        if (!system.IsDrifting || !(system.scoring || hasInput) || !system.IsOpen)
        {
            return false;
        }

        system.AddScore((uint)MathF.Ceiling(system.basePoint * dt));
        return true;
    }

    /// <summary>What was pressed in the step before.</summary>
    private sealed class InputRecord : ICarControl
    {
        public float Acceleration { get; private set; }

        public float BrakeReverse { get; private set; }

        public float Vertical { get; private set; }

        public float Horizontal { get; private set; }

        public float InputVertical { get; private set; }

        public float InputHorizontal { get; private set; }

        public float Pitch { get; private set; }

        public bool HandBrake { get; private set; }

        public bool Boost { get; private set; }

        public void FromCarControl(ICarControl input) =>
            (Acceleration, BrakeReverse, Vertical, Horizontal, InputVertical, InputHorizontal, Pitch, HandBrake, Boost) =
            (input.Acceleration, input.BrakeReverse, input.Vertical, input.Horizontal, input.InputVertical, input.InputHorizontal, input.Pitch, input.HandBrake, input.Boost);
    }
}
