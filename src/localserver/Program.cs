using Tovan.LocalServer;

return ServersProgram.Run(args);

/// <summary>Said aloud, since the web server's package makes it public otherwise, and other programs have one too.</summary>
internal sealed partial class Program;
