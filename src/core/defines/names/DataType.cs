/*
 * Numbers the kinds of match data as plain int constants, so they pass as ints without a cast and
 * the compiler does not reject an unlisted number.
 */
namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The kinds of data objects in a match.</summary>
public static class DataType
{
    public const int NoView = -1;
    public const int Config = 0;
    public const int Player = 1;
    public const int Circle = 2;
    /// <summary>
    /// The numbers have gaps: 3 is absent here.
    /// </summary>
    public const int CarPackInfo = 4;
    public const int Neutral = 5;
    public const int DuelInfo = 6;
    public const int BuffInfo = 7;
    public const int SelectInfo = 8;
    public const int Born = 9;
    public const int AirdropInfo = 10;
    public const int AIAction = 11;
    public const int ShopInfo = 12;
    public const int FinalDuel = 13;
    public const int FollowInfo = 14;
    public const int QuickMessage = 99;
}
