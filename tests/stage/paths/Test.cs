/*
 * Runs both checks once when the component starts, and draws the points in each frame. TestKDTree
 * fills random points, asks the tree and a full sort for the K nearest of the same queries, and
 * logs times and agreement. The two answer lists follow the order of the queries, so an index
 * joins them, and both must be full before IsSame and Mark read them.
 */
using System.Diagnostics;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Navigation;

namespace Tovan.Stage.Paths;

/// <summary>Holds the tree of neighbours against trying all points, in time and in truth, and sorts numbers with the queue.</summary>
public sealed class Test : Component
{
    private const int MostDrawn = 10_000;
    /// <summary>
    /// Distances are compared, not nodes, as equally near points may come in either order.
    /// </summary>
    private const float SameDistance = 0.01f;

    public int Num = 100;
    public int K = 3;
    public int Range = 100;
    public float ridius = 0.5f;
    public int Q = 10;

    /// <summary>The time to build the tree counts.</summary>
    public bool flagConsiderInit = true;

    private readonly List<Node> nodeList = [];
    private readonly List<Node> askList = [];
    private readonly List<List<Node>> answer_1 = [];
    private readonly List<List<Node>> answer_2 = [];
    private Node? target;

    public void TestKDTree()
    {
        // All points lie at Y = 0, so the second of the three axes never tells them apart.
        KDTree<Node> tree = new(3, static node => [node.pos.X, node.pos.Y, node.pos.Z]);
        Fill(nodeList, Num);
        // The clock starts after the filling, so making the points isn't counted.
        long start = Stopwatch.GetTimestamp();
        tree.Build(nodeList);
        double treeSeconds = flagConsiderInit ? Stopwatch.GetElapsedTime(start).TotalSeconds : 0;
        Fill(askList, Q);
        answer_1.Clear();
        answer_2.Clear();
        int visited = 0;
        start = Stopwatch.GetTimestamp();
        foreach (Node query in askList)
        {
            answer_1.Add(tree.GetNearest(query, K, out int visits));
            visited += visits;
        }

        treeSeconds += Stopwatch.GetElapsedTime(start).TotalSeconds;
        Log.Info("KDTree累计花费时间: " + treeSeconds);
        // A whole-number division: 57 visits in 10 queries log as 5. The Max avoids dividing by
        // zero when there are no queries.
        Log.Info("KDTree 节点平均遍历次数" + (visited / Math.Max(Q, 1)));

        start = Stopwatch.GetTimestamp();
        foreach (Node query in askList)
        {
            answer_2.Add([.. nodeList.OrderBy(node => Vector3.DistanceSquared(node.pos, query.pos)).Take(K)]);
        }

        double allSeconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Log.Info("暴力算法累计花费时间: " + allSeconds);
        // The tree's time as a share of the full sort's: 0.25 s against 1 s gives 25%, so less is
        // better.
        Log.Info(string.Format("算法优化效率:{0:p2}", treeSeconds / allSeconds));
        int right = Enumerable.Range(0, askList.Count).Count(IsSame);
        Log.Info(string.Format("数据准确率:{0}/{1}", right, Q));
        Log.Info(string.Format("数据准确率:{0:p2}", (double)right / Q));
        Mark();
    }

    public void TestPriorityQueue()
    {
        // The comparison is turned round. The two lines logged below agree if the queue then hands
        // out the smallest number first.
        MyPriorityQueue<int> queue = new(static (a, b) => b - a, 10);
        int[] numbers = [.. Enumerable.Range(0, 30).Select(_ => RandomSource.Shared.Range(0, Range))];
        foreach (int number in numbers)
        {
            queue.Enqueue(number);
        }

        Log.Info(string.Concat(numbers.Order().Select(static n => " " + n)));
        Log.Info(string.Concat(numbers.Select(_ => " " + queue.Dequeue())));
    }

    protected override void OnStarted()
    {
        TestKDTree();
        TestPriorityQueue();
    }

    protected override void OnFrame()
    {
        if (nodeList.Count > MostDrawn)
        {
            return;
        }

        foreach (Node node in nodeList)
        {
            // Green was found by both, red only by the tree, yellow only by trying all, blue by
            // neither.
            Draw(node, node.flag1 && node.flag2 ? 0x00FF00 : node.flag1 ? 0xFF0000 : node.flag2 ? 0xFFEB04 : 0x0000FF);
        }

        if (target is not null)
        {
            Draw(target, 0xFFFFFF);
        }

        void Draw(Node node, int colour) => Engine.Drawing.DebugDraw.Box(node.pos, Quaternion.Identity, new Vector3(ridius * 2), colour);
    }

    /// <summary>
    /// Whole-number coordinates make equal distances, and even equal points, likely.
    /// </summary>
    private Vector3 CreateRandomVector3() => new(RandomSource.Shared.Range(0, Range), 0, RandomSource.Shared.Range(0, Range));

    private void Fill(List<Node> nodes, int count)
    {
        nodes.Clear();
        for (int i = 0; i < count; i++)
        {
            nodes.Add(new Node { pos = CreateRandomVector3(), idx = i });
        }
    }

    /// <summary>
    /// Pairs the answers by rank, so the tree's must come nearest first as well.
    /// </summary>
    private bool IsSame(int query) => answer_1[query].Zip(answer_2[query]).All(pair =>
        MathF.Abs(Vector3.Distance(pair.First.pos, askList[query].pos) - Vector3.Distance(pair.Second.pos, askList[query].pos)) <= SameDistance);

    private void Mark()
    {
        if (askList.Count == 0)
        {
            return;
        }

        // Only the last query is shown. Fill makes new nodes for each test, so no flags remain
        // from an earlier one.
        target = askList[^1];
        answer_1[^1].ForEach(static node => node.flag1 = true);
        answer_2[^1].ForEach(static node => node.flag2 = true);
        Log.Info(string.Concat(answer_1[^1].Select(static node => " " + node.idx)));
        Log.Info(string.Concat(answer_2[^1].Select(static node => " " + node.idx)));
    }
}
