using System.Runtime.InteropServices;

if (OperatingSystem.IsWindows())
    AttachConsole(-1); // that of the caller: a program with a window has none of its own
return Corvel.Player.Player.Run(args);

[DllImport("kernel32")]
static extern bool AttachConsole(int process);
