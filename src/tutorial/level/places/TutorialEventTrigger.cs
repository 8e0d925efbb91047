using Tovan.Core;
using Tovan.Engine.Physics;

namespace Vantorra.Logic.Tutorial;

/// <summary>Tells when the player's car comes to a place, is there, and leaves it.</summary>
public sealed class TutorialEventTrigger : NamedPlace
{
    protected override void Tell(string name, Collider other)
    {
        if (TutorialGameManager.SingletonNullable is { IsResetting: false } level && level.IsPlayerCarBodyCollider(other))
        {
            Core.Event.Invoke(new TutorialMessage(name));
        }
    }
}
