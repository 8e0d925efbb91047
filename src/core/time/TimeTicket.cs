/*
 * Ends a registration by passing its number to the dispatcher's remove method for its type; the
 * ticket itself does not record whether that has happened.
 */
namespace Tovan.Core;

/// <summary>Names one registration by its number and kind.</summary>
public sealed class TimeTicket(int? id, TicketType type) : ITimeTicket, IEquatable<TimeTicket>
{
    public int? Id { get; } = id;

    public TicketType Type { get; } = type;

    public void Dispose() => Unregister();

    /// <summary>
    /// Calling this again does nothing more, as the dispatcher ignores a number it no longer holds.
    /// </summary>
    public void Unregister()
    {
        if (Id is not { } id)
        {
            return;
        }

        ITimeMachine machine = Core.TimeMachine;
        switch (Type)
        {
            case TicketType.Update:
                machine.RemoveUpdate(id);
                break;
            case TicketType.LateUpdate:
                machine.RemoveLateUpdate(id);
                break;
            case TicketType.FixedUpdate:
                machine.RemoveFixedUpdate(id);
                break;
            case TicketType.OmegaLateUpdate:
                machine.RemoveOmegaLateUpdate(id);
                break;
            case TicketType.Timer:
                machine.RemoveTimer(id);
                break;
        }
    }

    public bool Equals(TimeTicket? other) => other is not null && other.Id == Id && other.Type == Type;

    public override bool Equals(object? obj) => Equals(obj as TimeTicket);

    /// <summary>
    /// A null Id hashes like 0, while Equals still tells the two apart.
    /// </summary>
    public override int GetHashCode() => unchecked(1717385341 - (1521134295 * Id.GetValueOrDefault()) + (int)Type);
}
