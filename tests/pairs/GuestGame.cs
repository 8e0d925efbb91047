namespace Tovan.Vantorra.Tests;

/// <summary>No test: what the second process of <see cref="TwoGamesTests"/> runs.</summary>
public sealed class GuestGame : FreshWorld
{
    [Fact(Explicit = true)]
    public void Plays_in_a_match_of_another_process() => Guest.Play();
}
