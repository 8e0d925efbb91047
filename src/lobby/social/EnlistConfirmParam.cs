namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The room that others are called into.</summary>
public sealed class EnlistConfirmParam
{
    public int Mode { get; set; }

    public int Rid { get; set; }
}
