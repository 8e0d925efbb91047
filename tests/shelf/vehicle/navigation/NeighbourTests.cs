/*
 * Compares a k-d tree with a plain sort by distance over random points and checks that the tree
 * skips much of the work.
 */
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Navigation;

namespace Tovan.Vantorra.Car.Tests;

public sealed class NeighbourTests : FreshWorld
{
    [Theory]
    [InlineData(1, 5)]
    [InlineData(200, 1)]
    [InlineData(200, 7)]
    public void The_tree_finds_the_same_neighbours_as_looking_at_all(int count, int wanted)
    {
        // A fixed seed gives the same points on each run, so a failure can be repeated.
        RandomSource chance = new(count + wanted);
        string[] names = [.. Enumerable.Range(0, count).Select(static i => i.ToString())];
        Dictionary<string, Vector3> places = names.Append("here").ToDictionary(static n => n, _ => chance.InUnitSphere() * 100);
        KDTree<string> tree = new(3, name => [places[name].X, places[name].Y, places[name].Z]);
        // The point here has a place but is left out of the tree, or it would be its own nearest
        // neighbour.
        tree.Build(names);
        string[] expected = [.. names.OrderBy(n => Vector3.Distance(places[n], places["here"])).Take(wanted)];
        Assert.Equal(expected, tree.GetNearest("here", wanted, out int visited));
        // For 200 points fewer than 100 may be visited. With a single point count / 2 is 0, which
        // no search could stay under, so that case is let through.
        Assert.True(count == 1 || visited < count / 2, $"{visited} of {count} were looked at");
    }
}
