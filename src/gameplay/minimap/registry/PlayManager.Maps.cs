/*
 * Adds a new MatchMaps to the match's list of services.
 */
using Tovan.Vantorra.GamePlay.Minimap;

namespace Tovan.Vantorra.GamePlay;

public partial class PlayManager
{
    partial void AddMapServices(List<IMatchService> services) => services.Add(new MatchMaps());
}
