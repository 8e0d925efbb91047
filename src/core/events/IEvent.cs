namespace Tovan.Core;

/// <summary>Marks a type as an event of its own.</summary>
public interface IEvent;
