return Corvel.Player.Player.Run(args);
