using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Turns the driver's input, whatever device it comes from, into presses and releases of W, A, S and D.</summary>
public sealed class InputKeyCode : Component
{
    private readonly Axis _vertical = new();
    private readonly Axis _horizontal = new();
    private CarControllerInput? _input;

    public CarControllerInput? Input => _input ? _input : _input = GetComponent<CarControllerInput>();

    public void Add_WKeyCodeDown(Action handler) => _vertical.PlusDown += handler;

    public void Remove_WKeyCodeDown(Action handler) => _vertical.PlusDown -= handler;

    public void Add_WKeyCodeUp(Action handler) => _vertical.PlusUp += handler;

    public void Remove_WKeyCodeUp(Action handler) => _vertical.PlusUp -= handler;

    public void Add_SKeyCodeDown(Action handler) => _vertical.MinusDown += handler;

    public void Remove_SKeyCodeDown(Action handler) => _vertical.MinusDown -= handler;

    public void Add_SKeyCodeUp(Action handler) => _vertical.MinusUp += handler;

    public void Remove_SKeyCodeUp(Action handler) => _vertical.MinusUp -= handler;

    public void Add_DKeyCodeDown(Action handler) => _horizontal.PlusDown += handler;

    public void Remove_DKeyCodeDown(Action handler) => _horizontal.PlusDown -= handler;

    public void Add_DKeyCodeUp(Action handler) => _horizontal.PlusUp += handler;

    public void Remove_DKeyCodeUp(Action handler) => _horizontal.PlusUp -= handler;

    public void Add_AKeyCodeDown(Action handler) => _horizontal.MinusDown += handler;

    public void Remove_AKeyCodeDown(Action handler) => _horizontal.MinusDown -= handler;

    public void Add_AKeyCodeUp(Action handler) => _horizontal.MinusUp += handler;

    public void Remove_AKeyCodeUp(Action handler) => _horizontal.MinusUp -= handler;

    protected override void OnFrame()
    {
        if (Input is { } input)
        {
            _vertical.Follow(input.InputVertical);
            _horizontal.Follow(input.InputHorizontal);
        }
    }

    /// <summary>Two keys of which one at most is held.</summary>
    private sealed class Axis
    {
        public Action? PlusDown;
        public Action? PlusUp;
        public Action? MinusDown;
        public Action? MinusUp;
        private int _held;

        public void Follow(float value)
        {
            int now = value > 0 ? 1 : value < 0 ? -1 : 0;
            if (now == _held)
            {
                return;
            }

            Action? up = _held > 0 ? PlusUp : _held < 0 ? MinusUp : null;
            Action? down = now > 0 ? PlusDown : now < 0 ? MinusDown : null;
            _held = now;
            up?.Invoke();
            down?.Invoke();
        }
    }
}
