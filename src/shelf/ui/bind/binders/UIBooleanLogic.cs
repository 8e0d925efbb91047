namespace QaviBind;

/// <summary>How several conditions make one.</summary>
public enum UIBooleanLogic
{
    And = 0,
    Or = 1,
}
