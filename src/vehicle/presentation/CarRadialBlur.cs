using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The blur toward the edges of the picture at speed.</summary>
public class CarRadialBlur : CarComponent
{
    [ContentRecord]
    public sealed class Config
    {
        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
