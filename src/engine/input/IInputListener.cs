namespace Tovan.Engine;

/// <summary>Hears what the system tells the window of keyboard and mouse.</summary>
internal interface IInputListener
{
    /// <summary>Adds what came since the last question, in its order; keys by their places.</summary>
    /// <param name="held">As far as told until now: what nobody holds any more is let go.</param>
    void Read(List<InputEvent> heard, in KeySet held);
}
