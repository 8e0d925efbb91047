using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Which keys may help with a test car. No helps exist yet.</summary>
public sealed class AssistiveProgram : Component
{
    public bool isPermitQ;
    public bool isPermitE;
    public bool isPermitTab;
    public bool isPermitCtril_L;
}
