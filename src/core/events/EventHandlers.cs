namespace Tovan.Core;

/// <summary>All that hears one name, by the number of arguments.</summary>
internal sealed class EventHandlers(string eventName)
{
    public readonly string eventName = eventName;
    public HandlerBase? Handler0;
    public HandlerBase? Handler1;
    public HandlerBase? Handler2;
    public HandlerBase? Handler3;
    public HandlerBase? Handler4;
}
