namespace Tovan.Network.Configs;

/// <summary>Where in the world a region lies.</summary>
public enum ServerLocation
{
    China = 0,
    Singapore = 1,
    America = 2,
    Japanese = 3,
    Arab = 4,
    Korea = 5,
    Thai = 6,
    Malay = 7,
    Philippin = 8,
    Vietnam = 9,
    Turkey = 10,
    Russia = 11,
}
