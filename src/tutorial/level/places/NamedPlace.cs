using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Vantorra.Logic.Tutorial;

/// <summary>A place that has a name for what comes into it, is there, and leaves it. Without a name it has nothing to say.</summary>
public abstract class NamedPlace : Component
{
    public bool enableEnter = true;
    public string enterName = "";
    public bool enableStay = true;
    public string stayName = "";
    public bool enableExit = true;
    public string exitName = "";

    protected abstract void Tell(string name, Collider other);

    protected override void OnTriggerEntered(Collider other) => TellIf(enableEnter, enterName, other);

    protected override void OnTriggerStayed(Collider other) => TellIf(enableStay, stayName, other);

    protected override void OnTriggerExited(Collider other) => TellIf(enableExit, exitName, other);

    private void TellIf(bool isEnabled, string name, Collider other)
    {
        if (isEnabled && name != "")
        {
            Tell(name, other);
        }
    }
}
