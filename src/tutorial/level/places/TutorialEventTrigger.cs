using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Vantorra.Logic.Tutorial;

/// <summary>Tells when the player's car comes to a place, is there, and leaves it.</summary>
public sealed class TutorialEventTrigger : Component
{
    public bool enableEnter = true;
    public string enterName = "";
    public bool enableStay = true;
    public string stayName = "";
    public bool enableExit = true;
    public string exitName = "";

    protected override void OnTriggerEntered(Collider other) => Tell(enableEnter, enterName, other);

    protected override void OnTriggerStayed(Collider other) => Tell(enableStay, stayName, other);

    protected override void OnTriggerExited(Collider other) => Tell(enableExit, exitName, other);

    private static void Tell(bool isEnabled, string message, Collider other)
    {
        // A place without a name for something has nothing to say about it.
        if (isEnabled && message != "" && TutorialGameManager.SingletonNullable is { IsResetting: false } level && level.IsPlayerCarBodyCollider(other))
        {
            Core.Event.Invoke(new TutorialMessage(message));
        }
    }
}
