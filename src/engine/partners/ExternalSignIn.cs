namespace Tovan.Engine;

/// <summary>Stands in for the accounts of other houses. None can be had here: every try fails one frame later, so that the game goes on.</summary>
public static class ExternalSignIn
{
    /// <summary>False and the reason.</summary>
    public static async GameTask<(bool Succeeded, string Reason)> SignIn(string provider)
    {
        await GameTask.NextFrame();
        return (false, $"{provider} is not available");
    }
}
