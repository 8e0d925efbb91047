namespace cfg;

/// <summary>The column "get" of the table of cars: how a player comes by a car.</summary>
public static class HowToGet
{
    public const int Coins = 1;
    public const int Activity = 2;
    public const int Task = 3;
}
