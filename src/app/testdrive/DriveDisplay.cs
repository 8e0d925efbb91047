/*
 * Shows the speed of the car that the scene assigns after creating the display, and fades the key
 * hints by time spent driving, not by time since the start.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.TestDrive;

/// <summary>The speed, and for the first seconds the keys.</summary>
public sealed class DriveDisplay : Component
{
    private const float KeysSeconds = 9;

    private Text _speed = null!;
    private CanvasGroup _keys = null!;
    /// <summary>
    /// No speed at a standstill equals it, so the first frame writes 0 as well.
    /// </summary>
    private int _shown = -1;
    private float _drivenSeconds;

    public ICar? Car { get; set; }

    protected override void OnCreated()
    {
        _speed = Transform.Find("Speed/Value")!.GetComponent<Text>()!;
        _keys = Transform.Find("Keys")!.GetComponent<CanvasGroup>()!;
    }

    protected override void OnFrame()
    {
        if (Car is not { } car)
        {
            return;
        }

        int speed = (int)car.SpeedInHour;
        if (speed != _shown)
        {
            _shown = speed;
            _speed.Value = speed.ToString();
        }

        // They leave once they are no news any more.
        _drivenSeconds += speed > 5 ? Clock.DeltaTime : 0;
        // Fully visible for 8 driven seconds, then fading during the ninth: after 8.4 it is 0.6.
        _keys.Alpha = Math.Clamp(KeysSeconds - _drivenSeconds, 0, 1);
    }
}
