namespace Tovan.Engine.Motion;

/// <summary>Marks a method that a clip is to call. Where the clip is missing or does not call it, the animator does at the end, so that nobody waits in vain.</summary>
/// <param name="states">Parts of the names of the states that owe the call; none for every state.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CalledByClipAttribute(params string[] states) : Attribute
{
    public bool IsOwedBy(string state) =>
        states.Length == 0 || Array.Exists(states, s => state.Contains(s, StringComparison.OrdinalIgnoreCase));
}
