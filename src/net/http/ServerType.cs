namespace Tovan.Network.Configs;

/// <summary>Whose servers of a region are meant: those for development, or those of the players.</summary>
public enum ServerType
{
    Dev = 0,
    Pro = 1,
}
