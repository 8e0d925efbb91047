namespace Tovan.Core;

/// <summary>A registration with the dispatcher; disposing it ends the registration.</summary>
public interface ITimeTicket : IDisposable
{
    int? Id { get; }

    TicketType Type { get; }

    void Unregister();
}
