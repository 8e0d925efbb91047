using Tovan.Engine;

namespace QaviFramework;

/// <summary>What panels and views have in common for those who open them.</summary>
public interface IQaviWindow
{
    EWindowOption WindowOption { get; }

    bool ActiveSelf { get; }

    /// <summary>True when it opened.</summary>
    GameTask<bool> Open();

    GameTask<bool> Open(ParamVo param);

    GameTask<bool> Open<P1>(P1 p1);

    GameTask<bool> Open<P1, P2>(P1 p1, P2 p2);

    GameTask<bool> Open<P1, P2, P3>(P1 p1, P2 p2, P3 p3);

    GameTask<bool> Open<P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4);

    GameTask<bool> Open<P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5);

    void Close(bool tween = true, bool ignoreElse = false);
}
