using Tovan.Engine;

namespace QaviFramework;

/// <summary>A window that is opened with arguments. It has one of the interfaces below for each list of them that it takes.</summary>
public interface IQaviOpen;

public interface IQaviOpen<P1> : IQaviOpen
{
    /// <summary>False: the window did not open and is closed again.</summary>
    GameTask<bool> OnOpen(P1 p1);
}

public interface IQaviOpen<P1, P2> : IQaviOpen
{
    GameTask<bool> OnOpen(P1 p1, P2 p2);
}

public interface IQaviOpen<P1, P2, P3> : IQaviOpen
{
    GameTask<bool> OnOpen(P1 p1, P2 p2, P3 p3);
}

public interface IQaviOpen<P1, P2, P3, P4> : IQaviOpen
{
    GameTask<bool> OnOpen(P1 p1, P2 p2, P3 p3, P4 p4);
}

public interface IQaviOpen<P1, P2, P3, P4, P5> : IQaviOpen
{
    GameTask<bool> OnOpen(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5);
}
