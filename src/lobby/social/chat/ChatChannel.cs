namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>To whom one speaks.</summary>
public enum ChatChannel
{
    World = 0,
    Friend = 1,
    Room = 2,
    Team = 3,
}
