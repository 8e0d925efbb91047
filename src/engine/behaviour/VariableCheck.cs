namespace Tovan.Engine.Behaviour;

/// <summary>Compares a variable with a text: "check" in tree files.</summary>
public sealed class VariableCheck : ConditionTask
{
    public string Variable { get; set; } = "";

    public string Is { get; set; } = "true";

    protected override bool Check() =>
        Blackboard.Find(Variable) is { } value && string.Equals(value.Text, Is, StringComparison.OrdinalIgnoreCase);
}
