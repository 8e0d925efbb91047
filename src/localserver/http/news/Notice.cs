namespace Tovan.LocalServer;

/// <summary>News at the door. It opens once for each player, and again under a new number; or at each sign-in.</summary>
/// <param name="Title">By language; who reads another one gets the first.</param>
internal sealed record Notice(bool IsOn, int Id, bool ReturnsEachTime, Dictionary<string, string> Title, Dictionary<string, string> Text);
