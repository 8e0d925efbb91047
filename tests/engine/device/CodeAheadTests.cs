using System.Runtime;

namespace Tovan.Engine.Tests.Devices;

public sealed class CodeAheadTests
{
    [Fact]
    public void What_is_compiled_ahead_is_not_compiled_at_its_first_call()
    {
        CodeAhead.Compile(typeof(NeverCalled));
        NeverCalled thing = new();
        _ = JitInfo.GetCompiledMethodCount(currentThread: true);
        long before = JitInfo.GetCompiledMethodCount(currentThread: true);
        int result = thing.Work(3);
        long after = JitInfo.GetCompiledMethodCount(currentThread: true);
        Assert.Equal(6, result);
        Assert.Equal(before, after);
    }

    private sealed class NeverCalled
    {
        public int Work(int value) => Twice(value);

        private static int Twice(int value) => value * 2;
    }
}
