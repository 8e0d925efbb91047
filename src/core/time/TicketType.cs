namespace Tovan.Core;

/// <summary>What a ticket of the dispatcher stands for.</summary>
public enum TicketType
{
    Update = 1,
    LateUpdate = 2,
    FixedUpdate = 3,
    OmegaLateUpdate = 4,
    Timer = 5,
}
