using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay;

// Praise for how the player drives.
public partial class PlayManager
{
    partial void AddStuntServices(List<IMatchService> services) => services.Add(new StuntService());
}
