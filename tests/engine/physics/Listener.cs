/*
 * Turns the engine's trigger and contact calls into short texts in one static list, which a test
 * reads and empties through Told. The signs are + for enter, = for stay and - for exit of a
 * trigger, and "hits", "on" and "leaves" for contacts.
 */
using Tovan.Engine.Physics;

namespace Tovan.Engine.Tests;

/// <summary>Writes down what its object is told of, and may do something about it.</summary>
public sealed class Listener : Component
{
    /// <summary>
    /// Shared by all listeners, so the order of calls between objects can be checked too. It
    /// outlives a test and has to be cleared before the next.
    /// </summary>
    public static List<string> Heard { get; } = [];

    public Action<Collider>? WhenEntered { get; set; }

    public Action<Contact>? WhenTouched { get; set; }

    public bool HearsStays { get; set; }

    public Contact LastContact { get; private set; }

    public static string Told()
    {
        string told = string.Join(", ", Heard);
        Heard.Clear();
        return told;
    }

    protected override void OnTriggerEntered(Collider other)
    {
        Heard.Add($"{Name}+{other.Name}");
        // Runs after the entry is written, so the visit stays on record even if the handler
        // destroys or switches off an object.
        WhenEntered?.Invoke(other);
    }

    protected override void OnTriggerStayed(Collider other)
    {
        if (HearsStays)
        {
            Heard.Add($"{Name}={other.Name}");
        }
    }

    protected override void OnTriggerExited(Collider other) => Heard.Add($"{Name}-{other.Name}");

    protected override void OnContactEntered(Contact contact)
    {
        LastContact = contact;
        Heard.Add($"{Name} hits {contact.OtherObject.Name}");
        WhenTouched?.Invoke(contact);
    }

    protected override void OnContactStayed(Contact contact)
    {
        if (HearsStays)
        {
            Heard.Add($"{Name} on {contact.OtherObject.Name}");
        }
    }

    protected override void OnContactExited(Contact contact) => Heard.Add($"{Name} leaves {contact.OtherObject.Name}");
}
