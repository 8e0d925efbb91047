using Tovan.Engine;

namespace Tovan.LocalServer;

/// <summary>What a game says when it comes to the servers.</summary>
/// <param name="Build">Its own version.</param>
/// <param name="NotesOfNewAccounts">See <see cref="LocalServerOptions.NotesOfNewAccounts"/>.</param>
/// <param name="OldHome">A data folder in which former versions have kept accounts of their own.</param>
public sealed record Greeting(string Build, string NotesOfNewAccounts, string? OldHome)
{
    /// <summary>Changes with the servers' code and with the place of the content that they read.</summary>
    public static string ThisBuild { get; } = $"{typeof(Greeting).Module.ModuleVersionId:N} {Assets.ContentFolder}";
}
