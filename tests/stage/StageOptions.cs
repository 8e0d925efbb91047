namespace Tovan.Stage;

/// <summary>What the command line asks for.</summary>
internal sealed class StageOptions
{
    public string Name { get; private set; } = "";

    /// <summary>Where to save the last frame; the program ends then.</summary>
    public string? Shot { get; private set; }

    /// <summary>How many frames to run; 0 means until the window is closed.</summary>
    public int Frames { get; private set; }

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    public string KeyScript { get; private set; } = "";

    public static StageOptions Read(string[] arguments)
    {
        StageOptions options = new();
        for (int i = 0; i < arguments.Length; i++)
        {
            switch (arguments[i])
            {
                case "--shot":
                    options.Shot = Path.GetFullPath(Next());
                    break;
                case "--frames":
                    options.Frames = int.Parse(Next());
                    break;
                case "--size":
                    string[] size = Next().Split('x');
                    (options.Width, options.Height) = (int.Parse(size[0]), int.Parse(size[1]));
                    break;
                case "--keys":
                    options.KeyScript = Next();
                    break;
                case var name when !name.StartsWith('-') && options.Name.Length == 0:
                    options.Name = name;
                    break;
                default:
                    throw new ArgumentException($"'{arguments[i]}' is no option.");
            }

            string Next() => ++i < arguments.Length ? arguments[i] : throw new ArgumentException($"'{arguments[i - 1]}' needs a value.");
        }

        if (options.Shot is not null && options.Frames == 0)
        {
            options.Frames = 60;
        }

        return options;
    }
}
