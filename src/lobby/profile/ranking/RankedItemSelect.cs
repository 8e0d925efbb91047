namespace Vantorra.Logic.GamingPeripheralSystem;

/// <summary>A row of a board was chosen.</summary>
/// <param name="idx">Its place in the reply; the player's own row has a number of its own.</param>
public readonly record struct RankedItemSelect(int idx);
