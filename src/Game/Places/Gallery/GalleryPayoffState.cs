using Timer = Corvel.Utilities.Timer;

namespace Corvel
{
    using QZB;

    /// <summary>The new lunchbox appears in its place. Who then touches anything stays at the shelf, who does not comes to the cafeteria.</summary>
    public class GalleryPayoffState : State, IPreparedShelf
    {
        public const float PayoffDuration = 5;
        public const float LunchBoxRevealDelay = 0.2f;
        const float StandsThere = 0.9f;

        [Authored]
        string _stateId = "";

        [Authored]
        LunchboxGalleryController? _galleryController;

        [Authored]
        UIButton? _newLunchBoxButton;

        [Authored]
        UIButton? _homeButton;

        Timer? _payoffTimer;
        Timer? _lunchBoxRevealDelayTimer;
        Timer? _offerTimer;
        bool _stays;

        protected override void OnWake() => StateId = _stateId;

        int Last => _galleryController == null ? -1 : _galleryController.Slots.Count - 1;

        bool _isPrepared;

        /// <summary>The shelf without the new lunchbox, and without buttons.</summary>
        public void Prepare()
        {
            _isPrepared = true;
            if (_galleryController is { } shelf)
            {
                shelf.Initialize(true);
                shelf.ToggleGalleryButtons(false);
                shelf.ToggleItemSlotVisibility(Last, false);
            }
            foreach (var button in (UIButton?[])[_newLunchBoxButton, _homeButton])
                button.Live?.Owner.Active = false;
        }

        public override void OnBegin()
        {
            base.OnBegin();
            if (!_isPrepared)
                Prepare();
            _lunchBoxRevealDelayTimer = new Timer(LunchBoxRevealDelay) { OnDone = () => _galleryController?.RevealLunchbox(Last) };
            _offerTimer = new Timer(StandsThere) { OnDone = OfferShelf };
            _payoffTimer = new Timer(PayoffDuration) { OnDone = () => IsDone = true };
            _lunchBoxRevealDelayTimer.Start();
            _offerTimer.Start();
            _payoffTimer.Start();
        }

        void OfferShelf()
        {
            Moves.ShowButton(_newLunchBoxButton, true);
            Moves.ShowButton(_homeButton, true);
            _galleryController.Live?.ToggleGalleryButtons(true);
            TouchManager.Instance.OnTouchBegan += Stay;
        }

        void Stay(TouchEvent touch)
        {
            _stays = true;
            CurrentContext?.SetCurrentState(EGalleryState.Idle);
        }

        public override void UpdateState()
        {
            base.UpdateState();
            _lunchBoxRevealDelayTimer?.Update();
            _offerTimer?.Update();
            _payoffTimer?.Update();
        }

        public override void OnEnd()
        {
            base.OnEnd();
            StopListening();
            RecipeManager.Instance.LogGalleryLunchboxCompleted(true);
            if (!_stays)
                FlowManager.Instance.TriggerAction(GameConstants.GO_TO_MAIN_MENU_ACTION, []);
        }

        public override string GetNextStateId() => "";

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            StopListening();
            _payoffTimer = null;
            _offerTimer = null;
            _lunchBoxRevealDelayTimer = null;
        }

        void StopListening()
        {
            if (!TouchManager.IsInstanceNull)
                TouchManager.Instance.OnTouchBegan -= Stay;
        }
    }
}
