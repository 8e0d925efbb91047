using Xunit.Sdk;
using Xunit.v3;

// The world is one per process, so the tests of one project run one after the other.
[assembly: Parallelization(Mode = ParallelMode.None)]
