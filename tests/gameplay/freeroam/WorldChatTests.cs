using Tovan.Vantorra.GamePlay.FreeRoam;

namespace Tovan.Vantorra.GamePlay.Tests.FreeRoam;

/// <summary>What others have achieved is read in their words.</summary>
public sealed class WorldChatTests : FreshWorld
{
    [Theory]
    [InlineData("GameFreeRoamPanel.cs_17|<size=900>Mara|</color>Sami")]
    [InlineData("<b>no key of a text")]
    public void Nothing_in_them_counts_as_a_tag(string message) => Assert.DoesNotContain('<', WorldChat.Read(message));
}
