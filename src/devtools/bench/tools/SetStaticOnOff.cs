/*
 * Copies isLog to Logger.Enable only in a frame where it has changed, so a value set elsewhere is
 * left alone until the next change.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Switches the log of car tests from a scene.</summary>
public sealed class SetStaticOnOff : Component
{
    public bool isLog;

    private bool _isLogTemp;

    public static SetStaticOnOff? Instance { get; private set; }

    protected override void OnCreated() => Instance = this;

    protected override void OnFrame()
    {
        if (isLog != _isLogTemp)
        {
            _isLogTemp = isLog;
            Logger.Enable = isLog;
        }
    }
}
